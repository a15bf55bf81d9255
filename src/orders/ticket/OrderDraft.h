// What stood in a pad when the user chose to buy or sell. It is checked, confirmed and sent from this one copy,
// whatever arrives or changes meanwhile.
#pragma once

#include <QDate>
#include <QString>
#include <QTime>

#include "model/InstrumentKey.h"
#include "model/requests/OrderSide.h"
#include "orders/ticket/MarketPrices.h"
#include "resources/Text.h"

class CAccountType;
class CSymbol;

// In the order in which they are cleared.
enum class PadField {
  Exchange,
  GreyBroker,
  Symbol,
  Maturity,
  PutOrCall,
  Strike,
  Side,
  Price,
  Quantity,
  OrderType,
  StopPrice,
  Session,
  Held,
  AllOrNothing,
  TimeInForce,
  Expiry,
  TriggerCondition,
  TriggerSymbol,
  TriggerPrice,
  IndexLevel,
  EachQuantity,
  OcoPrice,
  BuySpread,
  SellSpread,
  PartialFill,
  Loop,
  LoopCount,
};

enum class TriggerCondition { None = 0, AtOrAbove = 1, AtOrBelow = 2 };
enum class TriggerTarget { SameSymbol, OtherSymbol, Index };
enum class SendTime { Now, AtTime, Iceberg };

struct TriggerIndex {
  const char* code;
  int name;  // its text
};
inline constexpr TriggerIndex kTriggerIndices[] = {
    {"HSI", Text::Hsi}, {"HSCEI", Text::Hscei}, {"HSTECH", Text::Hstech}};

// How an automated order goes on. Spreads count in ticks, in the global markets in cents.
struct AlgoTerms {
  static constexpr int kWidestSpread = 24, kFewestLoops = 2, kMostLoops = 99;

  int buySpread = 0;
  int sellSpread = 0;
  bool partialFill = false;
  bool loop = false;
  int loopCount = kFewestLoops;

  bool operator==(const AlgoTerms&) const = default;
};

// What an order still lacks. Once it has been placed, OrderCompleter fills it in.
struct Awaited {
  std::optional<InstrumentKey> symbol;  // the typed code …
  bool lot = false;                     // … and one lot of it, as the quantity
  bool price = false;                   // the one that the pad proposes, or that of this key:
  std::optional<PriceQuestion> priceKey;
  int priceSteps = 0;    // ticks up from there; negative: down
  double share = 0;      // of the most that can be bought or sold, as the quantity
  qintptr shareTag = 0;  // of the question how much that is
  int lotSteps = 0;
  bool triggerSymbol = false;
  // Something that only the fields of the pad can take. Such an order does not wait: the checks refuse it.
  bool onlyByFields = false;

  bool isForAll() const { return share > 0 || (priceKey && priceKey->takesHolding); }
  bool operator==(const Awaited&) const = default;
};

// Why an order is shown in its confirmation even if the user's options leave that out.
struct ShowReason {
  const char* name;           // for the log
  bool mayBeAnother = false;  // the user may mean another instrument or price: in the confirmation, Enter says no
};
inline constexpr ShowReason kFilledInUnseen{"an answer has filled in what the user had not seen"},
    kKeyOfOtherWindow{"its price key was pressed in another window"},
    kChoiceUncertain{"it comes from a row or price that may not be the one that is meant", true},
    kClickedPriceAwaited{"a price that the user has clicked has not come yet", true},
    kListKeyMissed{"a key was pressed before its list could be seen", true},
    kTypedInClosedPrice{"its quantity was typed in its closed price", true},
    kConditionNotCopied{"it is the copy of an order with a condition, and has none", true};

struct OrderDraft {
  bool sideChosen = true;
  OrderSide side = BuySide;
  const CAccountType* account = nullptr;

  QString symbolText;
  QString exchangeText;
  const CSymbol* symbol = nullptr;  // the one that the pad shows
  QString orderType;                // empty while none is selected
  double price = 0;
  double quantity = 0;
  double amount = 0;  // of money, in place of a quantity
  QString timeInForce = QStringLiteral("DAY");
  QDate expiry;  // invalid when the typed date is not allowed
  bool held = false;
  bool allOrNothing = false;
  QString session = QStringLiteral("N");
  double stopPrice = 0;
  AlgoTerms algo;
  QString maturity, putOrCall, strike;  // what is chosen in the lists of an option; each is empty until then
  bool isUnderlyingUnknown = false;     // the server knows no options on the typed code

  TriggerCondition condition = TriggerCondition::None;
  TriggerTarget target = TriggerTarget::SameSymbol;
  QString triggerSymbolText;
  const CSymbol* triggerSymbol = nullptr;
  QString index;
  double triggerPrice = 0;
  double indexLevel = 0;
  bool triggersInAuction = false;
  bool checkOnTriggered = false;

  SendTime sendTime = SendTime::Now;
  QTime time;
  double eachQuantity = 0;
  bool waits() const { return condition != TriggerCondition::None || sendTime != SendTime::Now; }

  // The second leg of an OCO order
  TriggerCondition ocoCondition = TriggerCondition::None;
  double ocoPrice = 0;
  double ocoTriggerPrice = 0;

  QString greyBroker;
  QString matchingRefNo, counterPartyId;  // the odd-lot order that this one answers, and its owner

  Awaited awaits;
  bool isWhole() const { return awaits == Awaited(); }
  void awaitShare(OrderSide ofMostTo, double share) {
    awaits.share = share;
    awaits.onlyByFields |= ofMostTo != side;
  }
  const ShowReason* shownFor = nullptr;
  void showFor(const ShowReason& why) {
    if (!shownFor || why.mayBeAnother) shownFor = &why;
  }
  QString notCopied;      // the conditions that the order lacks as a copy, in words: see HandedOrders
  bool isSecond = false;  // placed by a double click: the user wants the same order twice

  bool operator==(const OrderDraft&) const = default;
};
