#include "model/records/OrderRecords.h"

#include "core/Numbers.h"
#include "model/records/CodeText.h"
#include "model/records/RecordText.h"
#include "resources/Text.h"

ENTITY_SCHEMA(COrdersAlgo, KEYS(OrderNo, SeqNo),
              FIELDS(BestBid, Comparator1, ActPx1, BestAsk, Comparator2, ActPx2, BidPx, AtBestBid, BidQty, Comparator3,
                     ActPx3, AskPx, AtBestAsk, AskQty, Comparator4, ActPx4, TradeQtyBid, ActPx5, TradeQtyAsk, ActPx6,
                     Nominal, Comparator7, ActPx7, Status),
              DATETIMES(InputDateTime, TriggerDateTime), FIELDS(TriggerAlgoNo, ModifySeqNo, Snapshot),
              DATETIMES(CancelDateTime, RejectDateTime), FIELDS(RejectReason, StatusFlag))
ENTITY_PUSHES(COrdersAlgo,
              {{"PUSH_ORD_ALG_TRIG"},
               {FIELDS(Status), DATETIMES(TriggerDateTime), FIELDS(TriggerAlgoNo, ModifySeqNo, Snapshot)}},
              {{"PUSH_ORD_ALG_REJ"}, {FIELDS(Status), DATETIMES(RejectDateTime), FIELDS(RejectReason)}},
              {{"PUSH_ORD_ALG_CAN"}, {FIELDS(Status), DATETIMES(CancelDateTime)}}, {{}, {FIELDS(Status)}})

ENTITY_SCHEMA(COrdersFill, KEYS(OrderNo, SeqNo), FIELDS(FillQty, Price), DATETIMES(ExecutedDateTime),
              FIELDS(BrokerID, LeaveQty, Status, ShortSell, Hedge, Origin, CounterPartyID))

ENTITY_SCHEMA(COrdersGTFill, KEYS(OrderNo, SeqNo), FIELDS(FillQty, Price), DATETIMES(ExecutedDateTime),
              FIELDS(Status, ShortSell, Hedge, Origin, CounterPartyID))

ENTITY_SCHEMA(COrdersModify, KEYS(OrderNo, SeqNo),
              FIELDS(Action, OrderQty, Price, OldOrderQty, OldPrice, OldDayOrderQty, NewTriggerPx, OldTriggerPx,
                     NewOCOPx, OldOCOPx, NewOCOTrigPx, OldOCOTrigPx),
              DATETIMES(RequestDateTime, SendDateTime, ResponseDateTime),
              FIELDS(RequestBy, ResponseBy, Comment, Channel, StatusFlag, RejectCode))

ENTITY_SCHEMA(COrdersGTModify, KEYS(OrderNo, SeqNo),
              FIELDS(Action, OrderQty, Price, OldOrderQty, OldPrice, OldDayOrderQty),
              DATETIMES(RequestDateTime, ResponseDateTime), FIELDS(RequestBy, ResponseBy, Comment, Channel))

ENTITY_SCHEMA(COrdersHit, KEYS(OrderNo), FIELDS(Nominal, BestBid, HasBidQueue, BestAsk, HasAskQueue),
              DATETIMES(HitTime), FIELDS(HitType))

ENTITY_SCHEMA(COrdersAutoAlgoModifyHist, KEYS(SeqNo, OrderNo),
              FIELDS(OldBuySpread, OldSellSpread, OldMaxLoop, OldPartialFill, OldLoop, OldAlgoBestPx, OldAlgoModifyPx,
                     BuySpread, SellSpread, MaxLoop, PartialFill, Loop, AlgoBestPx, AlgoModifyPx),
              DATETIMES(RecordDateTime))

namespace {

QString comparatorText(bool isUsed, int comparator) {
  if (!isUsed) return {};
  switch (comparator) {
    case 0:
      return QStringLiteral("=");
    case 1:
      return QStringLiteral(">=");
    case -1:
      return QStringLiteral("<=");
    default:
      return {};
  }
}

}  // namespace

void COrdersAlgo::Derive() {
  UseCondition1 = flagAt(StatusFlag, 0);
  UseCondition2 = flagAt(StatusFlag, 1);
  UseCondition3 = flagAt(StatusFlag, 2);
  UseCondition4 = flagAt(StatusFlag, 3);
  UseCondition5 = flagAt(StatusFlag, 4);
  UseCondition6 = flagAt(StatusFlag, 5);
  UseCondition7 = flagAt(StatusFlag, 6);
}

QString COrdersAlgo::GetStatusText() const {
  static constexpr CodeText states[] = {
      {"0", Text::WaitingTrigger}, {"1", Text::AlertTriggered}, {"2", Text::AIOrderCancelled}, {"3", Text::Rejected}};
  const QString code = QString::number(Status);
  return textOfCode(states, code, code);
}

QString COrdersAlgo::GetComparator1Text() const { return comparatorText(UseCondition1, Comparator1); }
QString COrdersAlgo::GetComparator2Text() const { return comparatorText(UseCondition2, Comparator2); }
QString COrdersAlgo::GetComparator7Text() const { return comparatorText(UseCondition7, Comparator7); }

QString COrdersModify::GetActionText() const {
  static constexpr CodeText actions[] = {{"1", Text::RequestModify}, {"2", Text::RequestCancel},
                                         {"3", Text::ApproveModify}, {"4", Text::RejectModify},
                                         {"5", Text::ApproveCancel}, {"6", Text::RejectCancel}};
  return textOfCode(actions, Action, Action);
}

QString COrdersHit::GetHitTypeText() const {
  static constexpr CodeText types[] = {{"M", Text::MarketPriceTrigger}, {"F", Text::ManualTrigger}};
  return textOfCode(types, HitType, HitType);
}

COrdersFees COrdersFees::CreateFromXml(const XmlNode& row) {
  COrdersFees fees;
  for (size_t i = 0; i < fees.items.size(); ++i) {
    const QByteArray number = QByteArray::number(qulonglong(i + 1));
    fees.items[i].FeeID = row.attr(("FeeID" + number).constData());
    fees.items[i].Fee = leadingDouble(row.attr(("Fee" + number).constData()));
  }
  fees.TotalFees = leadingDouble(row.attr("TotalFees"));
  return fees;
}
