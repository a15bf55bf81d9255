// An order as the server reports it.
#pragma once

#include <QDate>

#include <optional>

#include "model/records/OrderRecords.h"
#include "model/records/OrderStatus.h"
#include "model/schema/EntitySchema.h"
#include "model/schema/RecordList.h"

class COrderType;

enum class OrderSound { None, Queued, Alert, Filled };

class COrders : public Entity<COrders>, public OrderStatusDisplay {
 public:
  QString Zone;  // "ZoneA" or "ZoneB", of the exchange; empty while that is not known
  QString OrderNo;
  QString AccountID, AccountType, Exchange, Symbol, Currency, SalesRep, Dealer, Side, OrdType;
  double Price = 0, OrderQty = 0, CumQty = 0, LeaveQty = 0, DayOrderQty = 0, DayCumQty = 0;
  double GainPx = 0, StopPx = 0, TriggerPx = 0;
  int Status = 0, BSOrderRef = 0;
  qint64 VersionNo = 0;
  int SubmitCount = 0;
  double ExecutedPrice = 0;
  QString TimeInForce, SettleCurrency, StatusFlag, InputAddress, RejectCode, RejectReason, RejectBy, BrokerID;
  QString CounterPartyID;
  double EODLeaveQty = 0;
  QString PlacedBy, Channel, Remark, ControlFlag, MatchingRefNo, TriggerSymbol;
  double TotalFees = 0, NetAmt = 0;
  QString ROrderNo;  // the combined order that it belongs to
  double CashOrderQty = 0;
  QString InstructionPre, InstructionPost;
  int AIRefNo = 0;  // the AI order that placed it
  int BSpd = 0, SSpd = 0, MxLp = 0, GenLvl = 0;
  double AlgoBestPx = 0, AlgoModifyPx = 0;
  qint64 OrderDateTime = 0, InputDateTime = 0, ReleaseDateTime = 0, QueuedDateTime = 0, SendDateTime = 0;
  qint64 RejectDateTime = 0, ExpiryDate = 0, LastFillDT = 0;
  QString GMBrk;
  // The second leg of a one-cancels-other order
  QString Side2, OrdType2, TriggerSymbol2;
  double OCOPx = 0, OrderQty2 = 0, OCOTrigPx = 0;

  RecordList<COrdersFill, &COrdersFill::SeqNo> Fills;
  RecordList<COrdersAlgo, &COrdersAlgo::SeqNo> Algos;

  // Read from `StatusFlag` when the order arrives. Pushes change the text but not these.
  bool IsBuy = false, IsBuy2 = false;
  bool IsOddLot = false, IsGreyOrder = false, IsAllOrNothing = false, IsCombinedMember = false;
  bool IsAutoAlgo = false, IsPartialFill = false, IsLoop = false;
  int AutoAlgoType = 0;  // 1 for "S", 2 for "P"
  bool StatusFlag16Is4 = false, StatusFlag32 = false, StatusFlag46 = false;
  QChar StatusFlag33Code = u'N', StatusFlag47Code = u'N', StatusFlag56Code, StatusFlag57Code;

  // Worked out by DecodeStatus
  bool IsHidden = false, IsStaffCredit = false;
  bool CanRelease = false, CanCancel = false, CanModify = false, CanHide = false, CanAddAlgo = false;
  bool CanModifyAutoAlgo = false;
  bool IsModifyPending = false, IsCancelPending = false;
  int StatusGroup = 0;

  // The server has refused the order or its change; the user has acknowledged that.
  bool NeedsAttention = false, AttentionNoted = false;

  bool IsGroupSummary = false, IsGroupChild = false;  // of a combined order
  int SortKey = 0;                                    // for the order books

  // Takes over a newer version; an older one changes nothing.
  void Refill(const COrders& row);
  void MergeFrom(const COrders& newer);
  // A copy to become the summary of a combined order: without fields that only parts have, and not decoded yet.
  COrders Clone() const;
  OrderSound UpdateFromPush(const QString& push, const XmlNode& element, qint64 version);

  void DecodeStatus();
  OrderStatusDisplay GetStatusDisplay() const { return *this; }
  bool IsHeld() const;
  // For the tabs of the order book except the first, which shows all orders that are not hidden.
  enum Tab { QueueTab = 1, ExecutedTab, HiddenTab, CustomTab, AlertTab, MemberTab };
  bool PassesStatusFilter(int tab, const OrderStatusFilter& custom) const;

  const COrdersFill* FindFill(const QString& seqNo) const { return Fills.find(seqNo); }
  const COrdersAlgo* FindAlgo(const QString& seqNo) const { return Algos.find(seqNo); }
  // For a combined order, the fills of all its parts.
  std::vector<const COrdersFill*> GetFills() const;
  COrdersFill& AddOrUpdateFill(const COrdersFill& row) { return Fills.fill(row); }
  COrdersAlgo& AddOrUpdateAlgo(const XmlNode& row);
  const COrdersAlgo* GetActiveAlgo() const;  // the first condition that still waits

  bool CanModifyPrice(const COrderType* type) const;
  bool HasTrigger() const;
  // A one-cancels-other order whose second leg has not been triggered yet.
  bool IsOcoPending() const;
  // The kind of sound for a push that reports an order placed by an AI order. Empty for other pushes.
  std::optional<int> GetAIOrderSound(const QString& push) const;

  QString GetDisplayOrdType() const;
  QString GetStatusFlag52() const;
  QString FormatTimeInForce() const;
  QDate GoodTill() const;  // invalid for an order that stands for one day
  QString FormatTriggerCondition() const;
  QString FormatAllOrNothing() const;
  QString FormatPartialFill() const;
  QString FormatLoop() const;
  QString FormatGreyOrder() const;
  QString FormatTradingSession() const;
  QString FormatSide() const;

  void Derive();
  void Resolve();
  static const EntitySchema<COrders>& schema();

 private:
  void decodeDisplay(const OrderStatusInfo& info);
};
