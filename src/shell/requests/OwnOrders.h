// The orders that the user has sent from this program, so that "the last order" is one thing: the one that has left
// last, whatever has become of it. The answer to its request tells its number. Until then, the first new order of its
// symbol and side passes for it.
#pragma once

#include <QString>

#include <vector>

#include "model/Zone.h"

class COrders;

struct OwnOrder {
  qintptr tag;  // of its request: later ones have higher tags
  Zone zone;
  QString symbol;
  bool isBuy;
  qint64 newestBefore;  // the highest number in its zone when it left
  QString request;
  QString number = {};
  bool hasCome = false;       // to the list of orders
  bool isUnanswered = false;  // the wait for the answer was given up
  bool isFateKnown = false;   // the user has cancelled it, or has seen that another one is the last by now

  bool isOnItsWay() const { return !hasCome && !isUnanswered; }
  bool is(const COrders& order) const;  // or one of the parts into which the server has split it
};

class OwnOrders {
 public:
  void sent(qintptr tag, const QString& request);
  void answered(qintptr tag, const QString& number);  // empty: refused, or it waits on the server for a condition
  void givenUp(qintptr tag);
  void cancelled(const QString& number);
  bool hasCome(qintptr tag);
  // Of an order without an answer: whether it has come to the list all the same.
  enum class Fate { Answered, Listed, Unknown };
  Fate fateOf(const QString& request);

  // Good until the next one is sent or refused.
  std::vector<OwnOrder*> latestFirst(Zone zone);

 private:
  void lookFor(OwnOrder& own) const;

  std::vector<OwnOrder> orders_;
};

// Order numbers count as numbers: 999 is older than 1000.
qint64 numberOf(const COrders* order);
