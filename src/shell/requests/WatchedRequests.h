// Sends requests that change something, and waits for their answers. A window keeps one of these:
//
//   WatchedRequests orders_{*this, RequestSubject::NewOrder};
//   if (orders_.send(request)) …                  // the answer comes to the window's OnApiReply, however late
//   orders_.onChange = [this] { button_->setEnabled(!orders_.isWaiting()); };
//
// When the link is down, the user is told that nothing was sent. When it breaks before the answer, none comes within
// ten seconds, or it can't be read, they are told once that the request may have been carried out. A refusal is told in
// a note, too. The window shows what was carried out; if it has closed, this class tells it. No request is ever sent
// again by itself.
#pragma once

#include <QStringList>

#include <functional>
#include <memory>

class CApiProcessor;
struct CApiReplyData;

// Decides where a message sends the user to look. Automatic orders are placed by the program itself. Records are the
// user's data: passwords, names, notes.
enum class RequestSubject { NewOrder, AutomaticOrder, OrderChange, AIOrder, Cash, Record };

class WatchedRequests {
 public:
  WatchedRequests(CApiProcessor& owner, RequestSubject subject) : owner_(owner), subject_(subject) {}
  WatchedRequests(const WatchedRequests&) = delete;
  WatchedRequests& operator=(const WatchedRequests&) = delete;

  // Sends the requests. When the link is down, tells the user in a dialog, and returns false.
  bool send(const QString& request) { return send(QStringList(request)); }
  bool send(const QStringList& requests);
  static void tellNothingWasSent();
  // Tells what was carried out for a window that has closed, and names the request.
  static void tellSuccess(const CApiReplyData& reply);

  // True until all requests are answered, overdue, or lost with the link.
  bool isWaiting() const { return waiting_ > 0; }
  // True while this very request waits for its answer: sent again, it would be carried out twice.
  bool isWaitingFor(const QString& request) const;
  // True when the server has accepted this very request less than 600 ms before the key or click: the user can't have
  // read that yet, and has pressed once too often.
  bool wasJustAccepted(const QString& request) const;
  // To be asked before a payment: tells of an equal one, from any window, that is on its way or may have been carried
  // out. Empty when there is none.
  static QString doubtAbout(const QString& payment);
  // True when the reply answers a request that was sent here, and not something else that the owner has asked.
  bool isAnsweredBy(const CApiReplyData& reply) const;
  // Tells that a request may have been carried out, as no answer says so. Empty when there is none.
  QString doubt() const;

  // Called whenever isWaiting() or doubt() may have changed; before the owner hears an answer.
  std::function<void()> onChange;
  // Called for an accepted request whose window has closed. It must not refer to that window.
  std::function<void(const CApiReplyData&)> afterClosing;
  // For a dialog that shows doubt() itself: there is no alert as long as it lives.
  bool showsDoubtItself = false;
  // For an owner that tells refusals itself as long as it lives, or does not tell all of them.
  bool tellsRefusals = false;

 private:
  friend class RequestWatch;
  enum class Doubt { None, Overdue, Unclear, LinkLost };
  static QString sentence(RequestSubject subject, Doubt doubt);
  // Names the request before the sentence, and the request's account if that is no longer in use: for users who no
  // longer see what they have sent.
  static QString withRequest(const QString& request, const QString& sentence);
  static QString accountLeftBehind(const QString& request);
  void changed() const;
  void hear(CApiReplyData reply) const;

  CApiProcessor& owner_;
  const RequestSubject subject_;
  int waiting_ = 0;
  Doubt doubt_ = Doubt::None;
  const std::shared_ptr<WatchedRequests*> self_ = std::make_shared<WatchedRequests*>(this);
};
