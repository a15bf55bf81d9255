// An order that the server places by itself once the market meets its conditions.
#pragma once

#include "model/schema/EntitySchema.h"

class AIOrderRecord : public Entity<AIOrderRecord> {
 public:
  QString AIRefNo;
  int AIRefNoValue = 0;  // its key: the number that `AIRefNo` writes
  QString AccountID, AccountType;
  int RepeatCount = 0;
  qint64 CreateDateTime = 0, CompleteTime = 0;
  QString Status = QStringLiteral("0");  // "0" waiting, "1" running, "2" stopped, "3" completed, "4" cancelled

  // What the AI order watches, and from when on it acts
  QString Exchange, Symbol;
  double BidPx = 0, AskPx = 0;
  double BidQueueIncQty = 0, AskQueueIncQty = 0, BidFilledQty = 0, AskFilledQty = 0;
  double BidQueueRatio = 0, AskQueueRatio = 0, BidQueueQty = 0, AskQueueQty = 0;
  QString BidQueueBrokerID, AskQueueBrokerID, ConditionControl;

  // The order that it places
  QString ActionExchange, ActionSymbol, ActionSide;
  double ActionPx = 0, ActionQty = 0;
  QString ActionOrdType;
  double ActionGainPx = 0, ActionStopPx = 0;
  QString ActionedBy;

  // When it stops
  double StopBidPx = 0, StopAskPx = 0;
  double StopBidQueueIncQty = 0, StopAskQueueIncQty = 0, StopBidFilledQty = 0, StopAskFilledQty = 0;
  double StopBidQueueRatio = 0, StopAskQueueRatio = 0, StopBidQueueQty = 0, StopAskQueueQty = 0;
  QString StopBidQueueBrokerID, StopAskQueueBrokerID, StopControl, StoppedBy;
  QString StatusFlag;

  // Derived
  bool UseQueueInc = false, UseFilledQty = false, UseQueueRatio = false, UseQueueQty = false, UseQueueBroker = false;
  bool CanRun = false, CanStop = false, CanAdjustPrice = false, CanCancel = false, IsWorking = false, CanRedo = false;
  bool StatusFlag0 = false, StatusFlag1 = false, StatusFlag2 = false;

  // Tabs of the AI order book: 0 all, 1 waiting or stopped, 2 running, 3 completed or cancelled.
  bool MatchesStatusTab(int tab) const;

  void Derive();
  static const EntitySchema<AIOrderRecord>& schema();
  static const PushRules<AIOrderRecord>& pushes();

 private:
  void DecodeConditionControl();
  void DecodeStatus();
};
