#include "controls/combo/CMultiCombo.h"

#include <QAbstractItemView>
#include <QHelpEvent>
#include <QScrollBar>
#include <QStylePainter>
#include <QStyledItemDelegate>
#include <QToolTip>

#include "look/Look.h"

namespace {

constexpr int kPadding = 4;

class Rows : public QStyledItemDelegate {
 public:
  explicit Rows(CMultiCombo* box) : QStyledItemDelegate(box), box_(*box) {}

  void paint(QPainter* p, const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    const bool chosen = option.state & QStyle::State_Selected;
    p->fillRect(option.rect, chosen ? look::kSelect : look::kPaper);
    p->setPen(chosen ? look::kPaper : look::kInk);
    box_.DrawItem(*p, option.rect.adjusted(kPadding, 0, -kPadding, 0), index.row());
  }
  QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex&) const override {
    return {0, box_.fontMetrics().height() + 6};
  }

 private:
  const CMultiCombo& box_;
};

}  // namespace

CMultiCombo::CMultiCombo(QWidget* parent) : QComboBox(parent) { setItemDelegate(new Rows(this)); }

void CMultiCombo::ResetColumns(int count) {
  count_ = std::clamp(count, 1, kMost);
  rows_.clear();
  clear();
}

int CMultiCombo::AddColumnText(int column, const QString& text, int spacing) {
  if (column < 0 || column >= count_ || (column > 0 && rows_.empty())) return -1;
  spacing_ = spacing;
  if (column == 0) rows_.emplace_back();
  rows_.back()[column] = text;
  const int row = int(rows_.size()) - 1;
  if (column == 0)
    addItem(text);
  else
    setItemData(row, rowText(row), Qt::AccessibleTextRole);
  return row;
}

void CMultiCombo::SetColumnTitle(int column, const QString& title, Qt::Alignment align) {
  if (column >= 0 && column < kMost) columns_[column] = {title, align};
}

QString CMultiCombo::rowText(int row) const {
  return QStringList(rows_[row].begin(), rows_[row].begin() + count_).join(u' ');
}

int CMultiCombo::widthOf(int column) const {
  int width = 0;
  for (const auto& row : rows_) width = std::max(width, fontMetrics().horizontalAdvance(row[column]));
  return width ? width + 1 + spacing_ : 0;
}

int CMultiCombo::rowWidth() const {
  int width = 0;
  for (int column = 0; column < count_; ++column) width += widthOf(column);
  return width;
}

void CMultiCombo::DrawItem(QPainter& p, const QRect& place, int row) const {
  if (row < 0 || row >= int(rows_.size())) return;
  int x = place.left();
  for (int column = 0; column < count_ && x <= place.right(); ++column) {
    const int width = widthOf(column);
    const bool last = column == count_ - 1;
    const int left = place.right() + 1 - x;
    if (!last && width - spacing_ > left) return;  // a figure that is cut would read as another one
    const QRect cell(x, place.top(), last ? left : width - spacing_, place.height());
    p.drawText(cell, int((last ? Qt::AlignLeft : columns_[column].align) | Qt::AlignVCenter) | Qt::TextSingleLine,
               last ? fontMetrics().elidedText(rows_[row][column], Qt::ElideRight, left) : rows_[row][column]);
    x += width;
  }
}

QSize CMultiCombo::sizeHint() const { return {rowWidth() + 24, QComboBox::sizeHint().height()}; }

void CMultiCombo::showPopup() {
  view()->setMinimumWidth(
      std::max(width(), rowWidth() + 2 * kPadding + view()->verticalScrollBar()->sizeHint().width()));
  QComboBox::showPopup();
}

void CMultiCombo::paintEvent(QPaintEvent*) {
  QStylePainter p(this);
  QStyleOptionComboBox option;
  initStyleOption(&option);
  p.drawComplexControl(QStyle::CC_ComboBox, option);
  p.setPen(option.palette.color(QPalette::Text));
  const QRect inside = style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxEditField, this);
  DrawItem(p, inside.adjusted(1, 0, 0, 0), currentIndex());
}

QString CMultiCombo::tipAt(int x) const {
  int column = 0;
  for (int right = kPadding + widthOf(0); x >= right && column < count_ - 1;) right += widthOf(++column);
  const bool isCut =
      currentIndex() >= 0 && currentIndex() < int(rows_.size()) && sizeHint().width() - spacing_ > width();
  return (columns_[column].title + (isCut ? u'\n' + rowText(currentIndex()) : QString())).trimmed();
}

bool CMultiCombo::event(QEvent* event) {
  if (event->type() != QEvent::ToolTip) return QComboBox::event(event);
  const auto* help = static_cast<QHelpEvent*>(event);
  QToolTip::showText(help->globalPos(), look::plainTip(tipAt(help->pos().x())), this);
  return true;
}
