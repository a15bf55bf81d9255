#include "shell/windows/DefaultLayout.h"

#include <algorithm>
#include <span>

#include "platform/windows/Placement.h"
#include "shell/windows/WindowKind.h"

namespace {

using platform::kFrameGap;

struct Cell {
  WindowKind kind;
  int share;  // of the column's height
};
using Column = std::span<const Cell>;

constexpr Cell kLeftCells[] = {
    {WindowKind::OrderInputHKG, 280}, {WindowKind::CashSummaryView, 220}, {WindowKind::TriggerPriceView, 297}};
constexpr Cell kMiddleCells[] = {
    {WindowKind::RealTimeQuoteView, 325}, {WindowKind::InstrumentBalanceView, 275}, {WindowKind::OrderBookHKG, 351}};
constexpr Cell kRightCells[] = {{WindowKind::AdditionalServicesView, 343}, {WindowKind::TriggerPriceInput, 606}};

constexpr std::pair<WindowKind, WindowKind> kGlobalTwins[] = {
    {WindowKind::OrderInputHKG, WindowKind::OrderInputGlobal},
    {WindowKind::CashSummaryView, WindowKind::CashSummaryGlobalView},
    {WindowKind::TriggerPriceView, WindowKind::TriggerPriceGlobalView},
    {WindowKind::RealTimeQuoteView, WindowKind::QuoteGlobalView},
    {WindowKind::InstrumentBalanceView, WindowKind::InstrumentBalanceGlobalView},
    {WindowKind::OrderBookHKG, WindowKind::OrderBookGlobalView},
    {WindowKind::TriggerPriceInput, WindowKind::TriggerPriceGlobalInput}};

constexpr int kLeftWidth = 520, kRightWidth = 485;  // the order book takes the rest
constexpr int kNarrowestMiddle = 600, kNarrowestRight = 320;
constexpr int kNarrowestCash = 240;
constexpr int kNarrowestBook = 400, kLowestBook = 120, kNarrowestQuotes = 300;

class Fitting {
 public:
  Fitting(const QSize& desktop, const std::map<WindowKind, WindowNeeds>& needs)
      : desktop_(QPoint(), desktop), needs_(needs) {
    const int left = widthOf(kLeftCells, kLeftWidth), leastRight = widthOf(kRightCells, kNarrowestRight);
    const int rest = desktop.width() - left;
    const int spare = rest - widthOf(kMiddleCells, kNarrowestMiddle) - 2 * kFrameGap;
    const bool hasRightColumn = spare >= leastRight;
    const int right = std::max(leastRight, hasRightColumn ? std::min(spare, kRightWidth) : kRightWidth);
    stackLeft(left);
    stack(kRightCells, desktop.width() - right, right, !hasRightColumn);
    // Without gaps where windows lie underneath, which would show through.
    if (hasRightColumn)
      stack(kMiddleCells, left + kFrameGap, rest - right - 2 * kFrameGap, false);
    else if (rest >= widthOf(Column(kMiddleCells).last(1), kNarrowestBook))
      stack(kMiddleCells, left, rest, false, 0);
    else
      putBookBelowPad(rest);
  }

  std::map<WindowKind, DefaultPlace> places;

 private:
  WindowNeeds needsOf(const Cell& cell) const {
    const auto found = needs_.find(cell.kind);
    return found == needs_.end() ? WindowNeeds{{0, 0}} : found->second;
  }

  int widthOf(Column column, int atLeast) const {
    for (const Cell& cell : column) atLeast = std::max(atLeast, needsOf(cell).least.width());
    return atLeast;
  }

  // Fixed windows get the height that they need. The others share the rest, if possible with no less than they need.
  std::vector<int> heightsOf(Column column, int room) const {
    int shares = 0, needed = 0;
    for (const Cell& cell : column) {
      needed += needsOf(cell).least.height();
      shares += cell.share;
    }
    const bool hasRoomForAll = needed <= room;
    std::vector<int> heights(column.size(), 0);
    for (size_t round = 0; round < column.size(); ++round)
      for (size_t i = 0; i < column.size(); ++i) {
        const WindowNeeds needs = needsOf(column[i]);
        if (heights[i] > 0) continue;
        if (!needs.isFixed && (!hasRoomForAll || room * column[i].share / shares >= needs.least.height())) continue;
        heights[i] = needs.least.height();
        room -= heights[i];
        shares -= column[i].share;
      }
    for (size_t i = 0; i < column.size(); ++i) {
      if (heights[i] > 0) continue;
      heights[i] = std::max(kLowest, room * column[i].share / shares);
      room -= heights[i];
      shares -= column[i].share;
    }
    return heights;
  }

  void stack(Column column, int left, int width, bool isUnderneath, int gap = kFrameGap) {
    stack(column, {left, 0, width, desktop_.height()}, isUnderneath, gap);
  }

  void stack(Column column, const QRect& room, bool isUnderneath, int gap) {
    const std::vector<int> heights = heightsOf(column, room.height() - int(column.size() - 1) * gap);
    int top = 0;
    for (size_t i = 0; i < column.size(); ++i) {
      const WindowNeeds needs = needsOf(column[i]);
      const QRect place(room.left(), top, needs.isFixed ? needs.least.width() : room.width(), heights[i]);
      places[column[i].kind] = {platform::movedInto(desktop_, place)};
      if (isUnderneath) putUnderneath(column[i]);
      top += heights[i] + gap;
    }
  }

  // The window lies below the others, in the size that it needs once the user brings it up.
  void putUnderneath(const Cell& cell) {
    auto& [place, isUnderneath] = places[cell.kind];
    isUnderneath = true;
    place.setSize(place.size().expandedTo(needsOf(cell).least).boundedTo(desktop_.size()));
    place = platform::movedInto(desktop_, place);
  }

  // If the pad is narrow, the cash summary stands beside it.
  void stackLeft(int width) {
    const WindowNeeds pad = needsOf(kLeftCells[0]), cash = needsOf(kLeftCells[1]);
    const int beside = pad.least.width() + kFrameGap;
    if (!pad.isFixed || width - beside < std::max(kNarrowestCash, cash.least.width()))
      return stack(kLeftCells, 0, width, false);
    const Cell withoutCash[] = {kLeftCells[0], kLeftCells[2]};
    stack(withoutCash, 0, width, false);
    const QRect padPlace = places[kLeftCells[0].kind].place;
    places[kLeftCells[1].kind] = {{beside, padPlace.top(), width - beside, padPlace.height()}};
  }

  // Quotes and holdings stay beside the pad if they are wide enough there: half covered, they would show wrong prices.
  void putBookBelowPad(int rest) {
    const int top = places[WindowKind::OrderInputHKG].place.height();
    const Column beside = Column(kMiddleCells).first(2);
    const int width = widthOf(beside, kNarrowestBook);
    stack(kMiddleCells, desktop_.width() - width, width, true, 0);
    const auto underneath = places;
    stack(beside, {desktop_.width() - rest, 0, rest, top}, false, 0);
    for (const Cell& cell : beside)
      if (rest < std::max(kNarrowestQuotes, needsOf(cell).least.width())) places[cell.kind] = underneath.at(cell.kind);
    places[WindowKind::OrderBookHKG] = {{0, top, desktop_.width(), std::max(kLowest, desktop_.height() - top)}};
    for (const Cell& cell : Column(kLeftCells).subspan(1)) putUnderneath(cell);
  }

  static constexpr int kLowest = 60;
  const QRect desktop_;
  const std::map<WindowKind, WindowNeeds>& needs_;
};

}  // namespace

bool hasRoomForBook(const QSize& desktop, const QSize& pad) {
  const QSize rest = desktop - pad.expandedTo({kLeftWidth, 0});  // the pad's column is at least this wide
  return rest.width() >= kNarrowestBook || rest.height() >= kLowestBook;
}

WindowKind defaultWindow(WindowKind place, Zone zone) {
  const auto twins = std::ranges::find(kGlobalTwins, place, &std::pair<WindowKind, WindowKind>::first);
  return zone.isHongKong() || twins == std::end(kGlobalTwins) ? place : twins->second;
}

std::optional<WindowKind> defaultPlaceOf(WindowKind kind) {
  for (const Column column : {Column(kLeftCells), Column(kMiddleCells), Column(kRightCells)})
    for (const Cell& cell : column)
      if (kind == cell.kind || kind == defaultWindow(cell.kind, Zone::Global)) return cell.kind;
  return std::nullopt;
}

std::map<WindowKind, DefaultPlace> fitDefaultLayout(const QSize& desktop,
                                                    const std::map<WindowKind, WindowNeeds>& needs) {
  return Fitting(desktop, needs).places;
}
