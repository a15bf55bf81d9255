// One order, as the market keeps it and clients read it.
#pragma once

#include <QJsonObject>
#include <QString>

#include <vector>

#include "practice/clients/Accounts.h"
#include "practice/reference/Instruments.h"
#include "practice/reference/Shares.h"

// A pending request adds to the code: 10 while the order is being cancelled, 20 while it is being changed.
enum class OrderStatus {
  Held = 101,
  New = 201,
  Credit = 209,  // waits until the credit desk agrees
  Queued = 301,
  Rejected = 401,
  Cancelled = 402,
  Deleted = 403,  // cancelled before it was sent
  Waiting = 501,  // for its trigger
  PartlyFilled = 601,
  Filled = 801,
};

struct Fill {
  int number = 0;
  double quantity = 0;
  Price price = 0;
  double left = 0;
  QString time;
  QString brokerId;  // on the other side
};

// A request to change or cancel an order, and what became of it.
struct Change {
  enum Action { AskModify = 1, AskCancel = 2, Modified = 3, ModifyRefused = 4, Cancelled = 5, CancelRefused = 6 };

  int number = 0;
  Action action = AskModify;
  double quantity = 0;
  Price price = 0;
  double oldQuantity = 0;
  Price oldPrice = 0;
  QString triggerPrice, oldTriggerPrice;
  QString otherPrice, oldOtherPrice;
  QString otherTrigger, oldOtherTrigger;
  QString askedAt;
  QString answeredAt;
  QString comment;
};

// The events in the market that change an order's price: one part of the condition for each kind of event.
struct PriceCondition {
  enum State { Waiting = 0, Triggered = 1, Cancelled = 2, Rejected = 3 };

  int number = 0;
  State state = Waiting;
  std::vector<std::pair<QString, QString>> terms;  // attributes as the client wrote them
  double sold = 0;                                 // at the bid, and at the ask, since it was made
  double bought = 0;
  QString madeAt;
  QString endedAt;
  QString term(const char* name) const;
};

// The market at the moment when a condition held.
struct Hit {
  Price last = 0;
  Price bid = 0;
  Price ask = 0;
  QString time;
};

// The terms of an order that places its counter-orders by itself.
struct AutoTerms {
  int buySteps = 0;
  int sellSteps = 0;
  int mostLoops = 0;
  bool isPartly = false;
  bool isLoop = false;
  Price bestPrice = 0;
  Price modifyPrice = 0;
};
struct AutoChange {
  AutoTerms old;
  AutoTerms now;
  QString time;
};

struct Order {
  QString number;
  QString firstPart;  // of an order that was split: the number that all its parts share
  Account* account = nullptr;
  Instrument* instrument = nullptr;
  bool isBuy = true;
  QString type;  // "LL", "EL", "SL", "AO", "MO", "PL" …
  QString timeInForce = QStringLiteral("DAY");
  QString expiry;
  double quantity = 0;
  Price price = 0;
  double filled = 0;
  double filledBefore = 0;   // of it, on earlier days
  double consideration = 0;  // of the fills
  double fees = 0;           // charged so far
  OrderStatus status = OrderStatus::New;
  enum Pending { Nothing = 0, Cancelling = 10, Changing = 20 };
  Pending pending = Nothing;
  bool isTriggered = false;  // its trigger price or its time has come
  bool hasCredit = false;    // the credit desk has agreed to it
  qint64 version = 0;
  bool isPast = false;  // of a day that has ended; clients no longer see it

  // A 'Y' or a code at each position, for clients to decode.
  QString flags = QString(60, u'N');
  QString control = QString(10, u'N');
  enum Flag {
    TriggerCondition = 3,  // '0' none, '1' at or above, '2' at or below
    ChecksOnTrigger = 6,
    Kind = 12,      // 'G' grey market, 'S' odd lot
    HeldMark = 14,  // 'H' by the client; else it waits for the next opening
    TriggerSession = 15,
    AllOrNone = 19,
    Split = 23,     // one of the parts of a big order
    AutoKind = 24,  // 'P': its steps may still be changed
    Session = 25,
    AutoPartly = 28,
    AutoLoop = 29,
    Auto = 30,
    OtherCondition = 33,  // of the second leg: '1' at or above, else at or below
    Fractional = 46,
    OneCancelsOther = 47,  // 'S'
    OtherTriggered = 52,
  };
  bool has(Flag flag, char code = 'Y') const { return flags[flag] == QLatin1Char(code); }
  void set(Flag flag, char code = 'Y') { flags[flag] = QLatin1Char(code); }

  Price triggerPrice = 0;
  QString triggerSymbol;  // empty: its own
  Price otherPrice = 0;   // the second leg changes the price to this, once the market is at `otherTrigger`
  Price otherTrigger = 0;
  QString greyBroker = QStringLiteral("N");
  double cashAmount = 0;  // of an order for fractional shares
  QString instruction;    // JSON: a time to send it, or an iceberg
  int buySteps = 0;       // between a fill and the order that follows it by itself
  int sellSteps = 0;
  int mostLoops = 0;
  int loops = 0;
  Price autoBestPrice = 0;
  Price autoModifyPrice = 0;
  int aiOrder = 0;
  QString matching;  // the odd-lot order to trade against
  QString counterParty;
  QString rejectCode;
  QString rejectReason;

  QString madeAt;
  QString queuedAt;
  QString rejectedAt;
  QString filledAt;

  std::vector<Fill> fills;
  std::vector<Change> changes;
  std::vector<PriceCondition> conditions;
  std::vector<Hit> hits;
  std::vector<AutoChange> autoChanges;

  double left() const { return isWorking() ? exactShares(quantity - filled) : 0; }
  bool isStop() const { return type == u"SLO" || type == u"SMO"; }
  bool isForAllSessions() const { return has(Session, '2'); }
  bool isWorking() const { return int(status) < 400 || (int(status) > 500 && int(status) < 800); }
  // At the exchange, where it can trade.
  bool isInMarket() const { return status == OrderStatus::Queued || status == OrderStatus::PartlyFilled; }
  double averagePrice() const { return filled > 0 ? consideration / filled : 0; }
  // The money that is held for the rest of a buy order, in the instrument's currency.
  double claim() const;
  QJsonObject parameters() const;  // of `instruction`
  bool isTimed() const;
  bool isIceberg() const;
  bool waitsForTrigger() const;
  PriceCondition* waitingCondition();
  AutoTerms autoTerms() const;

  // Every attribute that clients read.
  void describe(XmlElement& element) const;

  // Turns a copy of an order into a new one, without fills and changes.
  void restart(double newQuantity, Price newPrice);
};

void describeFill(XmlElement& element, const Order& order, const Fill& fill);
void describeCondition(XmlElement& element, const Order& order, const PriceCondition& condition);
