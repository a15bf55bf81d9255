#include "model/records/OrderStatus.h"

#include <algorithm>

#include "model/ModelHost.h"
#include "resources/Text.h"

namespace {

constexpr quint32 Blue = 0x7A83FF, Red = 0xFF6666, Yellow = 0xFFF542, Orange = 0xFFB366, Green = 0x89D313,
                  Sky = 0x66B3FF, Violet = 0xB366FF;

constexpr auto Plain = OrderStatusInfo::Plain, Queue48 = OrderStatusInfo::Queue48, Wait6 = OrderStatusInfo::Wait6;
constexpr auto Nothing = OrderStatusInfo::Nothing, Modifying = OrderStatusInfo::Modifying,
               Cancelling = OrderStatusInfo::Cancelling;
constexpr int C = OrderStatusInfo::Cancel, CM = C | OrderStatusInfo::Modify, RCM = CM | OrderStatusInfo::Release,
              CMA = CM | OrderStatusInfo::AddAlgo, H = OrderStatusInfo::Hide;

// The hundreds tell the family: 1 held, 2 new, 3 queued, 4 ended undone, 5 waiting, 6 and 7 partly done, 8 done.
// Sorted by code.
constexpr OrderStatusInfo infos[] = {
    {101, Text::StatusHeld, Blue, Plain, 394, RCM, Nothing},
    {111, Text::StatusHeldCancelling, Blue, Plain, 395, CM, Cancelling},
    {113, Text::StatusHeldCancelRefused, Red, Plain, 394, RCM, Nothing},
    {121, Text::StatusHeldModifying, Blue, Plain, 396, CM, Modifying},
    {122, Text::StatusHeldModified, Blue, Plain, 394, RCM, Nothing},
    {123, Text::StatusHeldModifyRefused, Red, Plain, 394, RCM, Nothing},
    {161, 600161, Blue, Plain, 394, RCM, Nothing},
    {201, Text::StatusNew, Yellow, Plain, 408, CM, Nothing},
    {202, Text::StatusNewWaiting, Yellow, Plain, 32515, C, Nothing},
    {203, Text::StatusNewChanging, Yellow, Plain, 410, CM, Modifying},
    {204, Text::StatusNewSending, Yellow, Plain, 408, CM, Nothing},
    {205, Text::StatusAborted, Red, Plain, 385, 0, Nothing},
    {207, Text::StatusNewStaffCredit, Orange, Plain, 413, CM, Nothing},
    {209, Text::StatusNewCredit, Orange, Plain, 413, CM, Nothing},
    {211, Text::StatusNewCancelling, Yellow, Plain, 409, CM, Cancelling},
    {213, Text::StatusNewCancelRefused, Red, Plain, 408, CM, Nothing},
    {221, Text::StatusNewModifying, Yellow, Plain, 410, CM, Modifying},
    {222, Text::StatusNewModified, Yellow, Plain, 408, CM, Nothing},
    {223, Text::StatusNewModifyRefused, Red, Plain, 408, CM, Nothing},
    {229, Text::StatusNewModifyCredit, Orange, Plain, 413, C, Modifying},
    {261, 600261, Yellow, Plain, 408, CM, Nothing},
    {301, Text::StatusQueued, Green, Queue48, 390, CMA, Nothing},
    {311, Text::StatusQueuedCancelling, Green, Queue48, 391, CM, Cancelling},
    {313, Text::StatusQueuedCancelRefused, Red, Plain, 393, CMA, Nothing},
    {321, Text::StatusQueuedModifying, Green, Queue48, 392, CM, Modifying},
    {322, Text::StatusQueuedModified, Green, Queue48, 390, CMA, Nothing},
    {323, Text::StatusQueuedModifyRefused, Red, Plain, 393, CMA, Nothing},
    {329, Text::StatusQueuedModifyCredit, Orange, Plain, 415, CM, Modifying},
    {361, 600361, Green, Plain, 390, CM, Nothing},
    {401, Text::StatusRejected, Red, Plain, 388, H, Nothing},
    {402, Text::StatusCancelled, Red, Plain, 386, H, Nothing},
    {403, Text::StatusDeleted, Red, Plain, 387, H, Nothing},
    {501, Text::StatusWaiting, Blue, Wait6, 405, RCM, Nothing},
    {507, Text::StatusWaitingStaffCredit, Orange, Plain, 417, CM, Nothing},
    {509, Text::StatusWaitingCredit, Orange, Plain, 417, CM, Nothing},
    {511, Text::StatusWaitingCancelling, Blue, Wait6, 406, CM, Cancelling},
    {513, Text::StatusWaitingCancelRefused, Red, Plain, 405, RCM, Nothing},
    {521, Text::StatusWaitingModifying, Blue, Wait6, 407, CM, Modifying},
    {522, Text::StatusWaitingModified, Blue, Wait6, 405, RCM, Nothing},
    {523, Text::StatusWaitingModifyRefused, Blue, Wait6, 405, RCM, Nothing},
    {529, Text::StatusWaitingModifyCredit, Orange, Plain, 417, CM, Modifying},
    {561, 600561, Blue, Wait6, 405, RCM, Nothing},
    {601, Text::StatusPartFilled, Sky, Queue48, 459, CMA, Nothing},
    {611, Text::StatusPartFilledCancelling, Sky, Queue48, 400, CM, Cancelling},
    {613, Text::StatusPartFilledCancelRefused, Red, Plain, 459, CMA, Nothing},
    {621, Text::StatusPartFilledModifying, Sky, Queue48, 401, CM, Modifying},
    {622, Text::StatusPartFilledModified, Sky, Queue48, 459, CMA, Nothing},
    {623, Text::StatusPartFilledModifyRefused, Red, Plain, 459, CMA, Nothing},
    {629, Text::StatusPartFilledModifyCredit, Orange, Plain, 414, C, Modifying},
    {661, 600661, Sky, Queue48, 459, CM, Nothing},
    {701, Text::StatusPartFilledPlus, Sky, Queue48, 402, CMA, Nothing},
    {711, Text::StatusPartFilledPlusCancelling, Sky, Queue48, 403, CM, Cancelling},
    {713, Text::StatusPartFilledPlusCancelRefused, Red, Plain, 402, CMA, Nothing},
    {721, Text::StatusPartFilledPlusModifying, Sky, Queue48, 404, CM, Modifying},
    {722, Text::StatusPartFilledPlusModified, Sky, Queue48, 402, CMA, Nothing},
    {723, Text::StatusPartFilledPlusModifyRefused, Red, Plain, 402, CMA, Nothing},
    {729, Text::StatusPartFilledPlusModifyCredit, Orange, Plain, 416, C, Modifying},
    {761, 600761, Sky, Queue48, 402, CM, Nothing},
    {801, Text::StatusFilled, Violet, Plain, 398, H, Nothing},
    {802, Text::StatusFilledPlus, Violet, Plain, 397, H, Nothing},
    {831, Text::StatusFilledS, Violet, Plain, 418, H, Nothing},
    {832, Text::StatusFilledPlusS, Violet, Plain, 418, H, Nothing},
};
constexpr OrderStatusInfo unknown = {0, Text::StatusUnknown, Red, Plain, 419, 0, Nothing};

static_assert(std::is_sorted(std::begin(infos), std::end(infos),
                             [](const auto& a, const auto& b) { return a.code < b.code; }));

}  // namespace

const OrderStatusInfo& orderStatusInfo(int code) {
  const auto info = std::lower_bound(std::begin(infos), std::end(infos), code,
                                     [](const OrderStatusInfo& row, int wanted) { return row.code < wanted; });
  return info != std::end(infos) && info->code == code ? *info : unknown;
}

OrderStatusFamily orderStatusFamily(int code) {
  using enum OrderStatusFamily;
  // Codes without a row of their own: shown as unknown, but filtered with their family.
  constexpr int more[] = {227, 327, 527, 627, 727};
  if (&orderStatusInfo(code) == &unknown && !std::count(std::begin(more), std::end(more), code)) return None;
  switch (code / 100) {
    case 1:
      return Held;
    case 2:
      return New;
    case 3:
      return Queued;
    case 4:
      return code == 401 ? Rejected : code == 402 ? Cancelled : Deleted;
    case 5:
      return Waiting;
    case 8:
      return Done;
    default:
      return PartlyDone;
  }
}

int IconIndexOf(int resource) {
  return int(std::find(kOrderStatusIcons.begin(), kOrderStatusIcons.end(), resource) - kOrderStatusIcons.begin());
}

QString FormatStatusText(const OrderStatusDisplay& display) {
  const QString& text = textOf(display.StatusTextId);
  return display.StatusIsGroupSummary ? QLatin1String("*** ") + text : text;
}
