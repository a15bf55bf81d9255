#include "model/records/COrders.h"

#include "model/Zone.h"
#include "model/records/CombinedOrder.h"
#include "model/records/RecordLookup.h"
#include "model/records/RecordText.h"
#include "model/records/ReferenceRecords.h"
#include "model/records/WholeOrder.h"

ENTITY_SCHEMA(COrders, KEYS(OrderNo),
              FIELDS(AccountID, AccountType, Exchange, Symbol, Currency, SalesRep, Dealer, Side, OrdType, Status,
                     BSOrderRef, TimeInForce, SettleCurrency, StatusFlag, InputAddress, RejectCode, RejectReason,
                     RejectBy, BrokerID, CounterPartyID, PlacedBy, Channel, Remark, ControlFlag, MatchingRefNo,
                     TriggerSymbol, Price, OrderQty, CumQty, LeaveQty, DayOrderQty, DayCumQty, GainPx, StopPx,
                     TriggerPx, VersionNo, SubmitCount, ExecutedPrice, EODLeaveQty, TotalFees, ROrderNo, AIRefNo, BSpd,
                     SSpd, MxLp, GenLvl, GMBrk, AlgoBestPx, AlgoModifyPx, CashOrderQty, InstructionPre, InstructionPost,
                     NetAmt, Side2, OrdType2, OCOPx, OrderQty2, OCOTrigPx, TriggerSymbol2),
              DATETIMES(OrderDateTime, InputDateTime, ReleaseDateTime, QueuedDateTime, SendDateTime, RejectDateTime,
                        ExpiryDate, LastFillDT))

namespace {

const PushRules<COrders>& pushRules() {
  using Self = COrders;
  static const PushRules<COrders> rules = {
      {{"PUSH_ORD_QUE"}, {FIELDS(Status, Dealer, BrokerID, StatusFlag), DATETIMES(SendDateTime, QueuedDateTime)}},
      {{"PUSH_ORD_REJ"},
       {FIELDS(Price, OrderQty, CumQty, LeaveQty, DayOrderQty, DayCumQty, Status, RejectCode, RejectReason, RejectBy,
               BrokerID, StatusFlag, TotalFees, NetAmt),
        DATETIMES(SendDateTime, RejectDateTime)}},
      {{"PUSH_ORD_WRN"}, {FIELDS(Status, BrokerID, StatusFlag), DATETIMES(SendDateTime)}},
      {{"PUSH_ORD_WRN_ABT", "PUSH_ORD_MOD_REQ_CRD"}, {FIELDS(Status)}},
      {{"PUSH_ORD_WRN_SUB"}, {FIELDS(Status, SubmitCount, Price, OrderQty, StatusFlag)}},
      {{"PUSH_ORD_MOD_REQ", "PUSH_ORD_MOD_APP", "PUSH_ORD_MOD_REJ"},
       {FIELDS(Price, OrderQty, CumQty, LeaveQty, DayOrderQty, DayCumQty, Status, SubmitCount, TotalFees, NetAmt,
               StatusFlag)},
       {FIELDS(TriggerPx, OCOPx, OCOTrigPx)}},
      {{"PUSH_ORD_CTL_UPD"}, {FIELDS(ControlFlag)}},
      {{"PUSH_ORD_FIL"},
       {FIELDS(Price, OrderQty, CumQty, LeaveQty, DayOrderQty, DayCumQty, Status, ExecutedPrice, TotalFees, NetAmt),
        DATETIMES(LastFillDT)}},
      {{"PUSH_ORD_STATUS_UPD"},
       {FIELDS(Price, OrderQty, CumQty, LeaveQty, DayOrderQty, DayCumQty, Status, ExecutedPrice, TotalFees, NetAmt,
               BrokerID)},
       {FIELDS(StatusFlag)}},
      {{"PUSH_ORD_MOD_AUTO_ALGO"}, {FIELDS(BSpd, SSpd, MxLp, AlgoBestPx, AlgoModifyPx, StatusFlag)}}};
  return rules;
}

// Pushes that play a sound, and those that the user has to acknowledge.
constexpr struct {
  const char* push;
  OrderSound sound;
  bool needsAttention;
} notices[] = {{"PUSH_ORD_QUE", OrderSound::Queued, false},
               {"PUSH_ORD_FIL", OrderSound::Filled, false},
               {"PUSH_ORD_REJ", OrderSound::Alert, true},
               {"PUSH_ORD_MOD_REJ", OrderSound::None, true}};

}  // namespace

void COrders::Derive() {
  IsBuy = Side == QLatin1String("B");
  IsBuy2 = Side2 == QLatin1String("B");

  // Padded, so that every position can be read.
  StatusFlag = StatusFlag.trimmed() + QString(60, u'N');
  IsGreyOrder = StatusFlag[12] == u'G';
  IsOddLot = StatusFlag[12] == u'S' || StatusFlag[12] == u'D' || flagAt(StatusFlag, 2);
  StatusFlag16Is4 = StatusFlag[16] == u'4';
  IsCombinedMember = flagAt(StatusFlag, 23);
  if (IsCombinedMember && ROrderNo.isEmpty()) ROrderNo = OrderNo;
  IsAllOrNothing = flagAt(StatusFlag, 19);
  AutoAlgoType = StatusFlag[24] == u'S' ? 1 : StatusFlag[24] == u'P' ? 2 : 0;
  IsPartialFill = flagAt(StatusFlag, 28);
  IsLoop = flagAt(StatusFlag, 29);
  IsAutoAlgo = flagAt(StatusFlag, 30);
  StatusFlag32 = flagAt(StatusFlag, 32);
  StatusFlag46 = flagAt(StatusFlag, 46);
  StatusFlag33Code = StatusFlag[33];
  StatusFlag47Code = StatusFlag[47];
  StatusFlag56Code = StatusFlag[56];
  StatusFlag57Code = StatusFlag[57];
}

void COrders::Resolve() {
  if (const CExchange* exchange = lookUpExchange(Exchange)) Zone = exchange->Zone;
  DecodeStatus();
}

void COrders::Refill(const COrders& row) {
  if (row.VersionNo > VersionNo) MergeFrom(row);
}

void COrders::MergeFrom(const COrders& newer) {
  using Self = COrders;
  static const Attributes<COrders> changing = {
      FIELDS(Dealer, StatusFlag, RejectCode, RejectReason, BrokerID, CounterPartyID, Remark, ControlFlag, Status, Price,
             OrderQty, CumQty, LeaveQty, VersionNo, SubmitCount, ExecutedPrice, EODLeaveQty, TotalFees, NetAmt,
             ReleaseDateTime, QueuedDateTime, SendDateTime, RejectDateTime, LastFillDT)};
  for (const auto& attribute : changing) attribute.copy(*this, newer);
  // Some lists lack these prices: a 0 keeps the known one, which the order's next change sends to the server.
  for (double COrders::*price : {&COrders::TriggerPx, &COrders::OCOPx, &COrders::OCOTrigPx})
    if (newer.*price != 0) this->*price = newer.*price;
  DecodeStatus();
}

COrders COrders::Clone() const {
  using Self = COrders;
  static const Attributes<COrders> ofOnePart = {FIELDS(GenLvl, AlgoBestPx, AlgoModifyPx, InstructionPre,
                                                       InstructionPost, GMBrk, IsAllOrNothing, AutoAlgoType, OrdType2,
                                                       LastFillDT)};
  COrders copy = *this;
  for (const auto& attribute : ofOnePart) attribute.copy(copy, schema().blank());
  copy.StatusFlag56Code = copy.StatusFlag57Code = {};
  return copy;
}

OrderSound COrders::UpdateFromPush(const QString& push, const XmlNode& element, qint64 version) {
  VersionNo = version;
  pushRules().apply(*this, push, element);
  if (push == QLatin1String("PUSH_ORD_MOD_AUTO_ALGO")) {
    IsPartialFill = flagAt(StatusFlag, 28);
    IsLoop = flagAt(StatusFlag, 29);
  }
  DecodeStatus();

  for (const auto& notice : notices) {
    if (push != QLatin1String(notice.push)) continue;
    if (notice.needsAttention) {
      NeedsAttention = true;
      AttentionNoted = false;
    }
    return notice.sound;
  }
  return OrderSound::None;
}

std::vector<const COrdersFill*> COrders::GetFills() const {
  std::vector<const COrdersFill*> fills;
  for (const COrdersFill& fill : Fills) fills.push_back(&fill);
  if (const CombinedOrder* group = IsGroupSummary ? lookUpOrderGroup(ROrderNo) : nullptr)
    for (const COrders* member : group->Children)
      for (const COrdersFill& fill : member->Fills) fills.push_back(&fill);
  return fills;
}

COrdersAlgo& COrders::AddOrUpdateAlgo(const XmlNode& row) {
  COrdersAlgo* held = Algos.find(row.attr("SeqNo"));
  if (!held) return Algos.fill(COrdersAlgo::CreateFromXml(row));
  held->UpdateFromPush(row.attr("API"), row);
  return *held;
}

const COrdersAlgo* COrders::GetActiveAlgo() const {
  for (const COrdersAlgo& algo : Algos)
    if (algo.Status == 0) return &algo;
  return nullptr;
}

bool COrders::CanModifyPrice(const COrderType* type) const {
  const bool isQueuedMarketOrder = OrdType == QLatin1String("MO") && Exchange == QLatin1String("HKG") && Status != 101;
  return CanModify && isWithinRights(*this, &COrders::CanModify) && type &&
         (type->IsPriceRequired || isQueuedMarketOrder);
}

bool COrders::HasTrigger() const { return StatusFlag.size() > 3 && StatusFlag[3] != u'0' && StatusFlag[3] != u'N'; }

bool COrders::IsOcoPending() const { return StatusFlag47Code == u'S' && !flagAt(StatusFlag, 52); }

std::optional<int> COrders::GetAIOrderSound(const QString& push) const {
  if (AIRefNo <= 0 || Zone != ::Zone::HongKong) return {};
  if (push != QLatin1String("PUSH_ORD_NEW") && push != QLatin1String("PUSH_ORD_HLD") &&
      push != QLatin1String("PUSH_ORD_NEW_CRD"))
    return {};
  if (OrdType == QLatin1String("EL") || OrdType == QLatin1String("LL")) return 0;
  if (OrdType == QLatin1String("SL")) return 1;
  return {};
}
