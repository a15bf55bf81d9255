// The one way to send what changes something, and to wait for its answer. A window keeps one of these:
//
//   WatchedRequests orders_{*this, RequestSubject::NewOrder};
//   if (orders_.send(request)) …                  // the answer comes to the window's OnApiReply, however late
//   orders_.onChange = [this] { button_->setEnabled(!orders_.isWaiting()); };
//
// The user learns what is known: that nothing was sent when the link is down; and once, that the request may have been
// carried out, when the link breaks first, ten seconds pass without an answer, or it can't be read. What the answer
// says is the window's to tell, and told for it when it has closed. Nothing is ever sent again by itself.
#pragma once

#include <QStringList>

#include <functional>
#include <memory>

class CApiProcessor;
struct CApiReplyData;

// Decides where the user is sent to look. An automatic order is one that the program places by itself.
// Records are the client's own: passwords, names, what they note for themselves.
enum class RequestSubject { NewOrder, AutomaticOrder, OrderChange, AIOrder, Cash, Record };

class WatchedRequests {
 public:
  WatchedRequests(CApiProcessor& owner, RequestSubject subject) : owner_(owner), subject_(subject) {}
  WatchedRequests(const WatchedRequests&) = delete;
  WatchedRequests& operator=(const WatchedRequests&) = delete;

  // False when the link is down. The user has been told then, in a dialog.
  bool send(const QString& request) { return send(QStringList(request)); }
  bool send(const QStringList& requests);
  static void tellNothingWasSent();
  // For those that the user no longer sees, or has not sent in person: with what was asked for.
  // Beside the work of who is typing something else, unless it may interrupt them.
  static void tellRefusal(const CApiReplyData& reply, bool mayInterrupt = false);
  static void tellSuccess(const CApiReplyData& reply);

  // Until all is answered, overdue, or lost with the link.
  bool isWaiting() const { return waiting_ > 0; }
  // For this one: sent again, it would be carried out as often.
  bool isWaitingFor(const QString& request) const;
  // True when the server has accepted this very request less than 600 ms before the current key or click. The user
  // can't have read the answer by then: they have pressed once too often, and the request would be carried out twice.
  bool wasJustAccepted(const QString& request) const;
  // Before a payment: what the user must know of one like it, from whichever window, that is on its way or may have
  // been carried out.
  static QString doubtAbout(const QString& payment);
  // Whether a reply that the owner hears answers a request sent here, and not something else that it has asked.
  bool isAnsweredBy(const CApiReplyData& reply) const;
  // What the user must know about a request whose fate is not known; empty when there is none.
  QString doubt() const;

  // Called whenever isWaiting() or doubt() may have changed; before the owner hears an answer.
  std::function<void()> onChange;
  // What an accepted request leads to though its window has closed: it must hold nothing of that.
  std::function<void(const CApiReplyData&)> afterClosing;
  // For a dialog that shows doubt() itself: there is no alert as long as it lives.
  bool showsDoubtItself = false;

 private:
  friend class RequestWatch;
  enum class Doubt { None, Overdue, Unclear, LinkLost };
  static QString sentence(RequestSubject subject, Doubt doubt);
  // For those who no longer see what they have asked for: behind that in words, if there are any, and behind the
  // account, if that is no longer the one in use.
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
