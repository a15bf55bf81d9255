#include "orders/pad/PadGrid.h"

#include <QFrame>
#include <QGridLayout>

#include "look/Look.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/pad/PadFigure.h"
#include "orders/pad/SideChoice.h"

namespace {

constexpr int kButtonGap = 4;
// The empty column between the fields and the second column.
constexpr int kGapColumn = 3;
constexpr int kColumnGap = 2;

QHBoxLayout* rowOf(const QList<QWidget*>& widgets) {
  auto* row = new QHBoxLayout;
  row->setSpacing(kButtonGap);
  for (QWidget* widget : widgets) row->addWidget(widget);
  return row;
}

}  // namespace

PadGrid::PadGrid(COrderTicketView& pad) : PadGrid(pad, padGrid(pad)) {}

PadGrid::PadGrid(COrderTicketView& pad, QGridLayout* grid) : pad_(pad), grid_(grid) { grid_->setColumnStretch(1, 1); }

void PadGrid::addLabelAndLock(PadField name) {
  const TicketField& field = pad_.fields().at(name);
  if (field.label) grid_->addWidget(field.label, row_, 0);
  if (field.lock) grid_->addWidget(field.lock, row_, 2);
}

void PadGrid::add(PadField name, QWidget* before) {
  addLabelAndLock(name);
  const TicketField& field = pad_.fields().at(name);
  if (!field.number) return grid_->addWidget(field.editor, row_++, 1);
  QHBoxLayout* row = field.number->row();
  if (before) row->insertWidget(0, before);
  grid_->addLayout(row, row_++, 1);
}

void PadGrid::addWithoutSteps(PadField name) {
  addLabelAndLock(name);
  const SteppedNumber& number = *pad_.fields().at(name).number;
  number.down->hide();
  number.up->hide();
  grid_->addWidget(number.edit, row_++, 1);
}

// A field for short codes leaves room at its right; one for long codes takes it.
void PadGrid::addSymbol(const QList<QWidget*>& marks) {
  addLabelAndLock(PadField::Symbol);
  QHBoxLayout* row = rowOf(QList{pad_.editorOf(PadField::Symbol)} + marks);
  row->setStretch(0, 1);
  row->addStretch();
  grid_->addLayout(row, row_++, 1);
}

void PadGrid::addName(Currency currency) {
  pad_.picker().name->standBelow(*pad_.editorOf(PadField::Symbol));
  QHBoxLayout* row = rowOf({pad_.picker().name});
  row->setStretch(0, 1);
  if (currency == WithCurrency) row->addWidget(pad_.picker().currency);
  grid_->addLayout(row, row_++, 0, 1, width());
}

void PadGrid::addRow(QWidget* label, QWidget* value) {
  if (label) grid_->addWidget(label, row_, 0);
  grid_->addWidget(value, row_++, 1);
}

void PadGrid::addRow(QWidget* label, QLayout* value) {
  if (label) grid_->addWidget(label, row_, 0);
  grid_->addLayout(value, row_++, 1);
}

void PadGrid::addFigure(const PadFigure& figure) { addWide({figure.label}, {figure.value()}); }

void PadGrid::addWide(QWidget* row) { grid_->addWidget(row, row_++, 0, 1, width()); }

void PadGrid::addWide(const QList<QWidget*>& left, const QList<QWidget*>& right) {
  QHBoxLayout* row = rowOf(left + right);
  row->insertStretch(int(left.size()));
  grid_->addLayout(row, row_++, 0, 1, width());
}

void PadGrid::addHeading(int text) { addWide(groupHeading(pad_.texts, text)); }

void PadGrid::addRule() {
  auto* rule = new QFrame;
  rule->setFixedHeight(1);
  rule->setAutoFillBackground(true);
  QPalette colours;
  colours.setColor(QPalette::Window, look::kHair);
  rule->setPalette(colours);
  grid_->addWidget(rule, row_++, 0, 1, grid_->columnCount());
}

void PadGrid::beside(QWidget* label, QWidget* value) {
  grid_->setColumnMinimumWidth(kGapColumn, kColumnGap);
  grid_->addWidget(label, row_ - 1, kGapColumn + 1);
  grid_->addWidget(value, row_ - 1, kGapColumn + 2);
}

void PadGrid::beside(const PadFigure& figure) { beside(figure.label, figure.value()); }

void PadGrid::beside(QWidget* wide) { grid_->addWidget(wide, row_ - 1, kGapColumn + 1, 1, 2); }

void PadGrid::beside(QLayout* wide) { grid_->addLayout(wide, row_ - 1, kGapColumn + 1, 1, 2); }

void PadGrid::addButtons(const QList<QWidget*>& others) {
  grid_->addItem(new QSpacerItem(0, kButtonGap), row_, 0);
  grid_->setRowStretch(row_++, 1);
  QHBoxLayout* row = rowOf({});
  for (QWidget* order : pad_.sides().buttons()) row->addWidget(order, 2);
  const bool hasSecondColumn = grid_->columnCount() > kGapColumn;
  QHBoxLayout* apart = hasSecondColumn ? rowOf({}) : row;
  for (QWidget* other : others) apart->addWidget(other, 1);
  grid_->addLayout(row, row_, 0, 1, width());
  if (hasSecondColumn) grid_->addLayout(apart, row_, kGapColumn + 1, 1, 2);
  ++row_;
}

int PadGrid::width() const { return std::min(grid_->columnCount(), kGapColumn); }
