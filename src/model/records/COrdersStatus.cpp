// What the status of an order means for it: how it looks, what may be done with it, in which tabs it stands.
#include "model/LogOnce.h"
#include "model/records/COrders.h"
#include "model/records/RecordLookup.h"
#include "model/records/RecordText.h"
#include "model/records/ReferenceRecords.h"
#include "resources/Text.h"

void COrders::DecodeStatus() {
  const OrderStatusInfo& info = orderStatusInfo(Status);
  if (info.code != Status) logOnce(QStringLiteral("Order status %1 is unknown").arg(Status));
  const auto may = [&](OrderStatusInfo::Action action) { return (info.actions & action) != 0; };
  const bool isMainland = Exchange == QLatin1String("SSE") || Exchange == QLatin1String("SZSE");
  const CGreyMktBroker* broker = IsGreyOrder ? lookUpGreyMarketBroker(GMBrk) : nullptr;

  IsHidden = flagAt(ControlFlag, 3);
  IsStaffCredit = flagAt(StatusFlag, 22);
  IsModifyPending = info.pending == OrderStatusInfo::Modifying;
  IsCancelPending = info.pending == OrderStatusInfo::Cancelling;
  const int family = Status / 100;
  const bool hasGroup = family >= 1 && family <= 7 && family != 4 && Status % 100 != 0;
  StatusGroup = hasGroup ? family * 100 + 1 : Status == 831 || Status == 832 ? Status - 30 : Status;

  CanRelease = may(OrderStatusInfo::Release);
  CanHide = may(OrderStatusInfo::Hide) || IsHidden;  // hidden orders can always be shown again
  CanCancel = may(OrderStatusInfo::Cancel) && !(broker && !(broker->AllowClientCancel && broker->AutoMatch));
  CanModify = may(OrderStatusInfo::Modify) && !IsOddLot && !isMainland && (!IsAutoAlgo || AutoAlgoType == 2);
  CanModifyAutoAlgo = CanModify && IsAutoAlgo;
  CanModify = CanModify && !(broker && !(broker->AllowClientModify && broker->AutoMatch)) && !StatusFlag46 &&
              StatusFlag56Code != u'1';
  CanAddAlgo = may(OrderStatusInfo::AddAlgo) && !IsCombinedMember && !IsOddLot && !IsGreyOrder && !isMainland &&
               TimeInForce == QLatin1String("DAY") && !IsAutoAlgo && !StatusFlag46 &&
               (OrdType == QLatin1String("PL") || OrdType == QLatin1String("EL") || OrdType == QLatin1String("LL"));

  decodeDisplay(info);
}

void COrders::decodeDisplay(const OrderStatusInfo& info) {
  constexpr quint32 teal = 0x83CCCC, brightGreen = 0x00FF00;

  StatusTextId = info.textId;
  StatusBackColor = info.colour;
  StatusIconIndex = IconIndexOf(info.icon);
  StatusIsGroupSummary = IsGroupSummary;
  if (info.shade == OrderStatusInfo::Queue48 && flagAt(StatusFlag, 48, u'Q')) StatusBackColor = teal;
  if (info.shade == OrderStatusInfo::Wait6 && flagAt(StatusFlag, 6)) StatusBackColor = teal;
  if (Status == 101 && !IsHeld()) {
    StatusTextId = Text::StatusNextOpen;
    StatusBackColor = brightGreen;
  }
  // An order that needs credit approval by the staff shows the staff's own status, whose code is 2 lower.
  if (IsStaffCredit && (Status == 209 || Status == 509)) StatusTextId = orderStatusInfo(Status - 2).textId;
}

bool COrders::IsHeld() const {
  return orderStatusFamily(Status) == OrderStatusFamily::Held && flagAt(StatusFlag, 14, u'H');
}

bool COrders::PassesStatusFilter(int tab, const OrderStatusFilter& custom) const {
  using enum OrderStatusFamily;
  OrderStatusFamily family = orderStatusFamily(Status);
  if (family == Held && !IsHeld()) family = NextOpen;
  const auto isOneOf = [family](std::initializer_list<OrderStatusFamily> families) {
    return std::find(families.begin(), families.end(), family) != families.end();
  };
  switch (tab) {
    case QueueTab:
      return isOneOf({Queued, Waiting, PartlyDone, None});
    case ExecutedTab:
      return !IsHidden && isOneOf({PartlyDone, Done, None});
    case HiddenTab:
      return IsHidden;
    case CustomTab:
      return family == None || custom[size_t(family)];
    case AlertTab:
      return NeedsAttention && !AttentionNoted;
    case MemberTab:
      return IsCombinedMember;
    default:
      return family == None;
  }
}
