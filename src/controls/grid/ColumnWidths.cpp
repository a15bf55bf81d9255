#include "controls/grid/ColumnWidths.h"

#include <QEvent>
#include <QGuiApplication>
#include <QHeaderView>
#include <QScopedValueRollback>
#include <QTableView>

#include "controls/grid/ColumnLayout.h"

namespace {

// Pixels at level S: a long text from a server must not push other columns out of sight.
constexpr int kWidestText = 400;
constexpr int kMoreForHead = 40;  // pixels that a long head may add to its column
constexpr int kStrip = 24;        // pixels left at the right edge: a narrower strip would look like a fault

}  // namespace

ColumnWidths::ColumnWidths(QTableView& view) : QObject(&view), view_(view), heads_(*view.horizontalHeader()) {
  connect(&heads_, &QHeaderView::sectionResized, this,
          [this](int column, int before, int width) { noteWidth(column, before, width); });
  heads_.viewport()->installEventFilter(this);
}

void ColumnWidths::reset(const std::vector<Column>& columns) {
  shares_.clear();
  for (const Column& column : columns)
    shares_.push_back({double(column.width), column.width, column.head, column.canTrail, {}});
}

void ColumnWidths::setLevel(int level) {
  if (std::exchange(level_, level) == level) return;
  for (Share& share : shares_) share.texts = {};
}

void ColumnWidths::setHeads(const std::vector<int>& heads) {
  for (size_t i = 0; i < std::min(heads.size(), shares_.size()); ++i) shares_[i].head = heads[i];
}

int ColumnWidths::own(int column) const { return qRound(shares_[size_t(column)].own); }

void ColumnWidths::setOwn(int column, int width) {
  shares_[size_t(column)].own = width;
  shares_[size_t(column)].isSetByHand = false;
}

// A column was resized on the screen: by the user, or by a window that sets the widths of its list itself.
void ColumnWidths::noteWidth(int column, int before, int width) {
  const bool isHiding = before == 0 || width == 0;
  if (isArranging_ || isHiding || size_t(column) >= shares_.size()) return;
  shares_[size_t(column)].own = width / textGrowth(level_);
  shares_[size_t(column)].isSetByHand = QGuiApplication::mouseButtons() != Qt::NoButton;
}

// Arranges the other columns when the user releases the edge of a column, not while they drag it.
bool ColumnWidths::eventFilter(QObject*, QEvent* event) {
  if (event->type() == QEvent::MouseButtonRelease)
    QMetaObject::invokeMethod(
        this, [this] { arrange(); }, Qt::QueuedConnection);
  return false;
}

void ColumnWidths::arrange() {
  if (int(shares_.size()) != heads_.count()) return;  // the list has new columns, and is about to call reset()
  const QScopedValueRollback busy(isArranging_, true);
  std::vector<int> widths, shown;
  int spare = view_.viewport()->width();
  for (const Share& share : shares_) {
    const int widest = qRound(kWidestText * textGrowth(level_));
    const int longest = qRound((share.first + kMoreForHead) * textGrowth(level_));
    const int head = qRound(share.own) == share.first ? std::min(share.head, longest) : 0;
    widths.push_back(std::max({qRound(share.own * textGrowth(level_)), std::min(share.texts.whole, widest), head}));
  }
  for (int visual = 0; visual < int(shares_.size()); ++visual) {
    const int column = heads_.logicalIndex(visual);
    if (heads_.isSectionHidden(column)) continue;
    shown.push_back(column);
    spare -= heads_.sectionResizeMode(column) == QHeaderView::Stretch ? spare : widths[size_t(column)];
  }
  for (const int column : shown) {
    const Share& share = shares_[size_t(column)];
    const int more = std::clamp(share.texts.words - widths[size_t(column)], 0, std::max(0, spare));
    if (share.isSetByHand) continue;
    widths[size_t(column)] += more;
    spare -= more;
  }
  const bool isStrip = spare < kStrip;
  if (!shown.empty() && spare > 0 && (isStrip || shares_[size_t(shown.back())].canTrail))
    widths[size_t(shown.back())] += spare;
  for (int column = 0; column < int(widths.size()); ++column)
    if (heads_.sectionResizeMode(column) == QHeaderView::Interactive)
      heads_.resizeSection(column, widths[size_t(column)]);
}
