// Remembers the orders that the user has sent from this program. So all windows mean the same by "the last order": the
// one sent last, whatever has become of it.
//
// The server's answer tells the number of an order that was sent. Until then, the first new order in the list with the
// same symbol and side counts as the one that was sent.
#pragma once

#include <QString>

#include <chrono>
#include <optional>
#include <vector>

#include "model/Zone.h"

class COrders;

struct OwnOrder {
  qintptr tag;  // of its request: later ones have higher tags
  Zone zone;
  QString symbol;
  bool isBuy;
  qint64 newestBefore;  // the highest order number in its zone when it was sent
  QString request;
  QString number = {};
  bool hasCome = false;       // the list of orders has it
  bool isUnanswered = false;  // the wait for the answer was given up
  bool isFateKnown = false;   // the user has cancelled it, or has seen that another one is the last by now
  std::optional<std::chrono::milliseconds> refusedAt = {};  // when it was answered without a number

  bool isOnItsWay() const { return !hasCome && !isUnanswered && !refusedAt; }
  bool is(const COrders& order) const;  // also true for the parts into which the server has split it
};

class OwnOrders {
 public:
  void sent(qintptr tag, const QString& request);
  // Without a number, the order was refused, or waits on the server for a condition. The list does not get it then.
  void answered(qintptr tag, const QString& number);
  void givenUp(qintptr tag);
  void cancelled(const QString& number);
  bool hasCome(qintptr tag);
  // Tells of an order without an answer whether the list of orders has it.
  enum class Fate { Answered, Listed, Unknown };
  Fate fateOf(const QString& request);

  // The user's orders, the latest first. Valid until the next order is sent.
  std::vector<OwnOrder*> latestFirst(Zone zone);

 private:
  void lookFor(OwnOrder& own) const;

  std::vector<OwnOrder> orders_;
};

// Order numbers count as numbers: 999 is older than 1000.
qint64 numberOf(const COrders* order);
