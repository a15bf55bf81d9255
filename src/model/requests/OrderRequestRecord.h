// One new order, as a pad hands it over to be sent. Unset fields hold what a plain Hong Kong order sends.
#pragma once

#include <QDate>
#include <QString>

#include "model/requests/OrderSide.h"

struct OrderRequestRecord {
  QString AccountID;
  QString AccountType;
  QString Exchange;
  QString Symbol;
  int side = BuySide;  // a fractional buy is 2
  double quantity = 0;
  double price = 0;
  QString OrderType;
  QString Channel = QStringLiteral("1");
  QString ConfirmBox = QStringLiteral("0");  // "1": the user has confirmed it
  bool held = false;
  QString TimeInForce = QStringLiteral("DAY");  // DAY, GT or FOK
  QDate expiry;                                 // of a GT order
  QString TriggerCondition = QStringLiteral("0");
  QString TriggerSymbol;  // an instrument, or an index
  double triggerPrice = 0;
  QString TriggerPxSession = QStringLiteral("N");
  bool checkOnTriggered = false;
  bool allOrNothing = false;
  QString Skill = QStringLiteral("N");
  QString TradingSessionID = QStringLiteral("N");
  QString InputType = QStringLiteral("N");
  QString MatchingRefNo;
  QString CounterPartyID;
  QString InstructionPre;  // JSON of an advanced order type
  QString InstructionPost;
  QString GMBrk = QStringLiteral("N");
  QString SpecialHandleCode;

  // An order that places its counter-order by itself
  int BuySpread = 0;
  int SellSpread = 0;
  bool partialFill = false;
  bool loop = false;
  bool automated = false;
  int MaxLoop = 0;
  bool algoAction = false;
  double algoBestPrice = 0;
  double algoModifyPrice = 0;
  int AlgoComparator = 0;

  // Options
  QString Underlying;
  QDate maturity;
  QString PutOrCall;
  double strikePrice = 0;
  QString OptionsName;
  double lotSize = 0;
  double closingPrice = 0;
  QString OptionsCCY;

  // One cancels the other: the second leg
  bool oneCancelsOther = false;
  double ocoPrice = 0;
  double ocoTriggerPrice = 0;
  QString OCOTrigCondition;
  QString OCOTrigSession;

  // Fractional shares: the money to invest
  double cashOrderQuantity = 0;

  // Never sent
  bool oddLotConfirmed = false;
  bool skipDuplicateCheck = false;

  bool isGrey() const { return GMBrk != u"N"; }
  friend bool operator==(const OrderRequestRecord&, const OrderRequestRecord&) = default;
  // Whether both orders are the same for the market: the confirmation and the user's level don't count.
  bool asksForTheSameAs(OrderRequestRecord other) const {
    other.ConfirmBox = ConfirmBox;
    other.Skill = Skill;
    return *this == other;
  }
};
