#include "model/records/OrderStatus.h"

#include <algorithm>

#include "model/ModelHost.h"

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
    {101, 60101, Blue, Plain, 394, RCM, Nothing},       {111, 60112, Blue, Plain, 395, CM, Cancelling},
    {113, 60113, Red, Plain, 394, RCM, Nothing},        {121, 600121, Blue, Plain, 396, CM, Modifying},
    {122, 600122, Blue, Plain, 394, RCM, Nothing},      {123, 600123, Red, Plain, 394, RCM, Nothing},
    {161, 600161, Blue, Plain, 394, RCM, Nothing},      {201, 600201, Yellow, Plain, 408, CM, Nothing},
    {202, 600202, Yellow, Plain, 32515, C, Nothing},    {203, 600203, Yellow, Plain, 410, CM, Modifying},
    {204, 600204, Yellow, Plain, 408, CM, Nothing},     {205, 600205, Red, Plain, 385, 0, Nothing},
    {207, 600207, Orange, Plain, 413, CM, Nothing},     {209, 600209, Orange, Plain, 413, CM, Nothing},
    {211, 600211, Yellow, Plain, 409, CM, Cancelling},  {213, 600213, Red, Plain, 408, CM, Nothing},
    {221, 600221, Yellow, Plain, 410, CM, Modifying},   {222, 600222, Yellow, Plain, 408, CM, Nothing},
    {223, 600223, Red, Plain, 408, CM, Nothing},        {229, 600229, Orange, Plain, 413, C, Modifying},
    {261, 600261, Yellow, Plain, 408, CM, Nothing},     {301, 600301, Green, Queue48, 390, CMA, Nothing},
    {311, 600311, Green, Queue48, 391, CM, Cancelling}, {313, 600313, Red, Plain, 393, CMA, Nothing},
    {321, 600321, Green, Queue48, 392, CM, Modifying},  {322, 600322, Green, Queue48, 390, CMA, Nothing},
    {323, 600323, Red, Plain, 393, CMA, Nothing},       {329, 600329, Orange, Plain, 415, CM, Modifying},
    {361, 600361, Green, Plain, 390, CM, Nothing},      {401, 600401, Red, Plain, 388, H, Nothing},
    {402, 600402, Red, Plain, 386, H, Nothing},         {403, 600403, Red, Plain, 387, H, Nothing},
    {501, 600501, Blue, Wait6, 405, RCM, Nothing},      {507, 600507, Orange, Plain, 417, CM, Nothing},
    {509, 600509, Orange, Plain, 417, CM, Nothing},     {511, 600511, Blue, Wait6, 406, CM, Cancelling},
    {513, 600513, Red, Plain, 405, RCM, Nothing},       {521, 600521, Blue, Wait6, 407, CM, Modifying},
    {522, 600522, Blue, Wait6, 405, RCM, Nothing},      {523, 600523, Blue, Wait6, 405, RCM, Nothing},
    {529, 600529, Orange, Plain, 417, CM, Modifying},   {561, 600561, Blue, Wait6, 405, RCM, Nothing},
    {601, 600601, Sky, Queue48, 459, CMA, Nothing},     {611, 600611, Sky, Queue48, 400, CM, Cancelling},
    {613, 600613, Red, Plain, 459, CMA, Nothing},       {621, 600621, Sky, Queue48, 401, CM, Modifying},
    {622, 600622, Sky, Queue48, 459, CMA, Nothing},     {623, 600623, Red, Plain, 459, CMA, Nothing},
    {629, 600629, Orange, Plain, 414, C, Modifying},    {661, 600661, Sky, Queue48, 459, CM, Nothing},
    {701, 600701, Sky, Queue48, 402, CMA, Nothing},     {711, 600711, Sky, Queue48, 403, CM, Cancelling},
    {713, 600713, Red, Plain, 402, CMA, Nothing},       {721, 600721, Sky, Queue48, 404, CM, Modifying},
    {722, 600722, Sky, Queue48, 402, CMA, Nothing},     {723, 600723, Red, Plain, 402, CMA, Nothing},
    {729, 600729, Orange, Plain, 416, C, Modifying},    {761, 600761, Sky, Queue48, 402, CM, Nothing},
    {801, 600801, Violet, Plain, 398, H, Nothing},      {802, 600802, Violet, Plain, 397, H, Nothing},
    {831, 600831, Violet, Plain, 418, H, Nothing},      {832, 600832, Violet, Plain, 418, H, Nothing},
};
constexpr OrderStatusInfo unknown = {0, 600999, Red, Plain, 419, 0, Nothing};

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
  // Shown as unknown, but they count with their family.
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
  const QString& text = ModelHost::current().GetText(display.StatusTextId);
  return display.StatusIsGroupSummary ? QLatin1String("*** ") + text : text;
}
