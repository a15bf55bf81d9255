// Follows every request that changes something from sending to answer, for all windows: the user is told once, and also
// when the window has closed. Windows use it through WatchedRequests.
#pragma once

#include <QHash>

#include <vector>

#include "model/Zone.h"
#include "net/CApiProcessor.h"
#include "platform/Clock.h"
#include "platform/Messages.h"
#include "shell/requests/OwnOrders.h"
#include "shell/requests/WatchedRequests.h"

class COrders;

class RequestWatch : public CApiProcessor, public platform::MessageTarget {
 public:
  static constexpr std::chrono::milliseconds kPatience{10'000};

  bool send(WatchedRequests& sender, const QString& request);
  void onLinkLost();
  bool isWaiting() const;  // for any answer, of all windows
  bool isWaitingFor(const QString& text, const WatchedRequests& sender) const;
  bool wasJustAccepted(const QString& text, const WatchedRequests& sender) const;
  void onOrdersChanged();
  // True from the request to cancel the order, by any window, until the order book shows the result.
  bool isCancelling(const COrders& order) const;
  // The latest request about the order, if its name begins with `name` and it still waits for its answer.
  XmlNode awaitedFor(const COrders& order, const char* name) const;
  // The same, or a change that has been granted, but that the order does not show yet.
  XmlNode underWayFor(const COrders& order, const char* name) const;
  // Tells of an equal payment that is on its way, or may have been carried out. Empty when there is none, or the user
  // has sent it again since.
  QString doubtAbout(const QString& payment) const;
  // What the user must know when the session ends: requests without an answer, and messages that they have not read.
  QStringList doubts();

  // Tells of a refusal in a note that names the request. It takes no key: the user may be at something else by now.
  // `reason` is told in place of the server's reasons; 0: those. Call this only for requests that were not sent by
  // WatchedRequests, or where `tellsRefusals` is set.
  void tellRefusal(const CApiReplyData& reply, int reason = 0);
  // Tells in a note that an accepted order lacks cash in its currency. It names the order, since the user may have gone
  // on.
  void tellMoneyIsDue(const CApiReplyData& reply);

  OwnOrders& ownOrders() { return ownOrders_; }
  // Announces an order that waits for data before it can be sent. It counts as expected as long as the caller keeps the
  // result.
  std::shared_ptr<const Zone> expectOrder(Zone zone);
  bool isOrderExpected(Zone zone) const;

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  qintptr onMessage(platform::Message& message) override;

 private:
  using Doubt = WatchedRequests::Doubt;
  struct Request {
    qintptr tag;
    QString text;
    std::weak_ptr<WatchedRequests*> sender;
    RequestSubject subject;
    std::chrono::milliseconds due;
    // How many keys and buttons had been pressed when the request was sent: with more, the user has gone on to
    // something else. -1 if it was not sent at a press.
    int presses;
    std::function<void(const CApiReplyData&)> afterwards;  // see WatchedRequests::afterClosing
    // Answered requests are kept for a while, since an answer may come in several messages.
    enum { Waiting, Overdue, Answered } state = Waiting;
    QString told;  // what the user was told when there was no answer
    bool isGranted = false;
    std::chrono::milliseconds answeredAt{};
    qint64 orderVersion = 0;  // the version of the order when the answer came

    WatchedRequests* livingSender() const;
    bool isUnderWay(bool COrders::*isPending) const;
  };

  XmlNode latestFor(const COrders& order, const char* name,
                    const std::function<bool(const Request&)>& isUnderWay) const;
  void giveUp(Doubt why, const std::function<bool(const Request&)>& isGivenUp);
  void tell(const QString& sentence, bool isBesideWork);
  void endDoubt(Request& request);
  bool isSeenDone(const Request& request);
  void setAlarm();

  std::vector<Request> requests_;  // oldest first
  qintptr lastTag_ = 0;
  OwnOrders ownOrders_;
  QHash<QString, QString> paymentsInDoubt_;  // by payment: what the user was told of it
  std::vector<std::weak_ptr<const Zone>> expected_;
  // What messages say that are open, or wait for the screen to be unlocked: the user may not have read them.
  QStringList told_;
  platform::Timer alarm_;
};
