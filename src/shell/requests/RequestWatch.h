// Follows every request that changes something from the moment it leaves until its answer, whoever has sent it: the
// user is told once for all windows, and also about those that have closed. Windows reach it through WatchedRequests.
#pragma once

#include <QHash>

#include <optional>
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
  bool isWaiting() const;  // for any answer, whoever has asked
  bool isWaitingFor(const QString& text, const WatchedRequests& sender) const;
  bool wasJustAccepted(const QString& text, const WatchedRequests& sender) const;
  void onOrdersChanged();
  // Whoever has asked for it. Once it has been granted, the order book may take a moment to show it.
  bool isCancelling(const COrders& order) const;
  // The latest request about the order that begins so and still waits for its answer, if there is one.
  XmlNode awaitedFor(const COrders& order, const char* name) const;
  // The same, or a change of the order that has been granted, but that the order does not show yet.
  XmlNode underWayFor(const COrders& order, const char* name) const;
  // What the user must know of a payment like this one that is on its way, or may have been carried out. Empty when
  // there is none, or they have sent it again since.
  QString doubtAbout(const QString& payment) const;
  // What the user must know when the session ends: of requests without an answer, and of what they have not read yet.
  QStringList doubts();

  // The order stands, but lacks cash in its own currency. With its name, it is told beside what the user is at by now.
  void tellMoneyIsDue(const CApiReplyData& reply);

  OwnOrders& ownOrders() { return ownOrders_; }
  // One that still waits for an answer before it can leave, as long as the result is kept.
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
    // Of keys and buttons until it left: with more, the user has gone on to something else. So they may have when it
    // had to wait for an answer first.
    int presses;
    std::function<void(const CApiReplyData&)> afterwards;  // see WatchedRequests::afterClosing
    // An answered one is kept for a while, since an answer may come in several messages.
    enum { Waiting, Overdue, Answered } state = Waiting;
    QString told;  // to the user, when it was overdue
    bool isGranted = false;
    std::chrono::milliseconds answeredAt{};
    qint64 orderVersion = 0;  // that the order had then

    WatchedRequests* livingSender() const;
    bool isUnderWay(bool COrders::*isPending) const;
  };

  XmlNode latestFor(const COrders& order, const char* name, const std::function<bool(const Request&)>& isMeant) const;
  void giveUp(Doubt why, const std::function<bool(const Request&)>& isMeant);
  void tell(const QString& sentence, bool isBesideWork);
  void endDoubt(Request& request);
  bool isSeenDone(const Request& request);
  void setAlarm();

  std::vector<Request> requests_;  // oldest first
  qintptr lastTag_ = 0;
  OwnOrders ownOrders_;
  QHash<QString, QString> paymentsInDoubt_;  // and what was told of each
  std::vector<std::weak_ptr<const Zone>> expected_;
  // What boxes say now, before an empty chair perhaps, or would say behind a locked screen.
  QStringList refusals_, told_;
  QString moneyIsDue_;  // what was told of it last
  platform::Timer alarm_;
};
