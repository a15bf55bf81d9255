#include "model/records/AIOrderRecord.h"

#include "model/records/RecordText.h"

ENTITY_SCHEMA(AIOrderRecord, KEYS(AIRefNo),
              FIELDS(AccountID, AccountType, RepeatCount, Status, Exchange, Symbol, BidPx, AskPx, BidQueueIncQty,
                     AskQueueIncQty, BidFilledQty, AskFilledQty, BidQueueRatio, AskQueueRatio, BidQueueQty, AskQueueQty,
                     BidQueueBrokerID, AskQueueBrokerID, ConditionControl, ActionExchange, ActionSymbol, ActionSide,
                     ActionPx, ActionQty, ActionOrdType, ActionGainPx, ActionStopPx, ActionedBy, StopBidPx, StopAskPx,
                     StopBidQueueIncQty, StopAskQueueIncQty, StopBidFilledQty, StopAskFilledQty, StopBidQueueRatio,
                     StopAskQueueRatio, StopBidQueueQty, StopAskQueueQty, StopBidQueueBrokerID, StopAskQueueBrokerID,
                     StopControl, StoppedBy, StatusFlag),
              DATETIMES(CompleteTime, CreateDateTime))
ENTITY_PUSHES(AIOrderRecord, {{"PUSH_AIORDERS_UPDATE"}, {FIELDS(BidPx, AskPx, ActionPx)}},
              {{"PUSH_AIORDERS_UPDATESTATUS"}, {FIELDS(Status)}, {FIELDS(ActionedBy), DATETIMES(CompleteTime)}})

void AIOrderRecord::Derive() {
  AIRefNoValue = leadingInt(AIRefNo);
  DecodeConditionControl();
  DecodeStatus();
}

void AIOrderRecord::DecodeConditionControl() {
  UseQueueInc = flagAt(ConditionControl, 0);
  UseFilledQty = flagAt(ConditionControl, 1);
  UseQueueRatio = flagAt(ConditionControl, 2);
  UseQueueQty = flagAt(ConditionControl, 3);
  UseQueueBroker = flagAt(ConditionControl, 4);
}

void AIOrderRecord::DecodeStatus() {
  const bool isAtRest = MatchesStatusTab(1);
  CanRun = CanCancel = isAtRest;
  CanStop = MatchesStatusTab(2);
  CanAdjustPrice = IsWorking = isAtRest || CanStop;
  CanRedo = MatchesStatusTab(3);

  StatusFlag0 = flagAt(StatusFlag, 0);
  StatusFlag1 = flagAt(StatusFlag, 1);
  StatusFlag2 = flagAt(StatusFlag, 2);
}

bool AIOrderRecord::MatchesStatusTab(int tab) const {
  const auto isOneOf = [this](QLatin1String codes) { return Status.size() == 1 && codes.contains(Status[0]); };
  switch (tab) {
    case 1:
      return isOneOf(QLatin1String("02"));
    case 2:
      return isOneOf(QLatin1String("1"));
    case 3:
      return isOneOf(QLatin1String("34"));
    default:
      return true;
  }
}
