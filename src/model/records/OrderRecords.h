// What belongs to one order: fills, conditions, changes, fees.
#pragma once

#include "model/schema/EntitySchema.h"

// A condition on the market that sends a waiting order. Its parts: 1 best bid, 2 best ask, 3 bid price and quantity,
// 4 ask price and quantity, 5 traded at the bid, 6 traded at the ask, 7 nominal price.
class COrdersAlgo : public Entity<COrdersAlgo> {
 public:
  QString OrderNo, SeqNo;
  double BestBid = 0;
  int Comparator1 = 0;  // 0 "=", 1 ">=", -1 "<="
  double ActPx1 = 0, BestAsk = 0;
  int Comparator2 = 0;
  double ActPx2 = 0, BidPx = 0, BidQty = 0;
  int Comparator3 = 0;
  double ActPx3 = 0, AskPx = 0, AskQty = 0;
  int Comparator4 = 0;
  double ActPx4 = 0, TradeQtyBid = 0, ActPx5 = 0, TradeQtyAsk = 0, ActPx6 = 0, Nominal = 0;
  int Comparator7 = 0;
  double ActPx7 = 0;
  bool AtBestBid = false, AtBestAsk = false;
  int Status = 0;  // 0 waiting, 1 triggered, 2 cancelled, 3 rejected
  qint64 InputDateTime = 0, TriggerDateTime = 0;
  QString TriggerAlgoNo, ModifySeqNo, Snapshot;
  qint64 CancelDateTime = 0, RejectDateTime = 0;
  QString RejectReason, StatusFlag;

  // Which parts count
  bool UseCondition1 = false, UseCondition2 = false, UseCondition3 = false, UseCondition4 = false,
       UseCondition5 = false, UseCondition6 = false, UseCondition7 = false;

  QString GetStatusText() const;
  QString GetComparator1Text() const;
  QString GetComparator2Text() const;
  QString GetComparator7Text() const;

  void Derive();
  static const EntitySchema<COrdersAlgo>& schema();
  static const PushRules<COrdersAlgo>& pushes();
};

class COrdersFill : public Entity<COrdersFill> {
 public:
  QString OrderNo, SeqNo;
  double FillQty = 0, Price = 0;
  qint64 ExecutedDateTime = 0;
  QString BrokerID;
  double LeaveQty = 0;
  QString Status, ShortSell, Hedge, Origin, CounterPartyID;

  static const EntitySchema<COrdersFill>& schema();
};

// A fill of a good-till order.
class COrdersGTFill : public Entity<COrdersGTFill> {
 public:
  QString OrderNo, SeqNo;
  double FillQty = 0, Price = 0;
  qint64 ExecutedDateTime = 0;
  QString Status, ShortSell, Hedge, Origin, CounterPartyID;

  static const EntitySchema<COrdersGTFill>& schema();
};

// A request to modify or cancel an order, or the answer to one.
class COrdersModify : public Entity<COrdersModify> {
 public:
  QString OrderNo, SeqNo, Action;
  double OrderQty = 0, Price = 0, OldOrderQty = 0, OldPrice = 0, OldDayOrderQty = 0;
  // As the server writes them: empty is not 0.
  QString NewTriggerPx, NewOCOPx, NewOCOTrigPx, OldTriggerPx, OldOCOPx, OldOCOTrigPx;
  qint64 RequestDateTime = 0, SendDateTime = 0, ResponseDateTime = 0;
  QString RequestBy, ResponseBy, Comment, Channel, StatusFlag, RejectCode;

  QString GetActionText() const;
  static const EntitySchema<COrdersModify>& schema();
};

// A request to modify or cancel a good-till order, or the answer to one.
class COrdersGTModify : public Entity<COrdersGTModify> {
 public:
  QString OrderNo, SeqNo, Action;
  double OrderQty = 0, Price = 0, OldOrderQty = 0, OldPrice = 0, OldDayOrderQty = 0;
  qint64 RequestDateTime = 0, ResponseDateTime = 0;
  QString RequestBy, ResponseBy, Comment, Channel;

  static const EntitySchema<COrdersGTModify>& schema();
};

// The market when a condition was met.
class COrdersHit : public Entity<COrdersHit> {
 public:
  QString OrderNo;
  double Nominal = 0, BestBid = 0;
  QString HasBidQueue;
  double BestAsk = 0;
  QString HasAskQueue;
  qint64 HitTime = 0;
  QString HitType;

  QString GetHitTypeText() const;
  static const EntitySchema<COrdersHit>& schema();
};

// A change of an auto-algorithm's parameters.
class COrdersAutoAlgoModifyHist : public Entity<COrdersAutoAlgoModifyHist> {
 public:
  QString SeqNo, OrderNo;
  int OldBuySpread = 0, OldSellSpread = 0, OldMaxLoop = 0;
  bool OldPartialFill = false, OldLoop = false;
  double OldAlgoBestPx = 0, OldAlgoModifyPx = 0;
  int BuySpread = 0, SellSpread = 0, MaxLoop = 0;
  bool PartialFill = false, Loop = false;
  double AlgoBestPx = 0, AlgoModifyPx = 0;
  qint64 RecordDateTime = 0;

  static const EntitySchema<COrdersAutoAlgoModifyHist>& schema();
};

// The fees of an order or of an estimate.
class COrdersFees {
 public:
  struct Item {
    QString FeeID, FeeName;
    double Fee = 0;
    bool FeeNamed = false;
  };
  std::array<Item, 10> items;
  double TotalFees = 0;

  // Names are filled in by the system storage.
  static COrdersFees CreateFromXml(const XmlNode& row);
};
