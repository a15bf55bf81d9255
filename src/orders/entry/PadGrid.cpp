#include "orders/entry/PadGrid.h"

#include <QFrame>
#include <QGridLayout>

#include "look/Look.h"
#include "orders/entry/PadParts.h"

namespace {

constexpr int kButtonGap = 4;
// What one reads stands to the right of the fields.
constexpr int kGapColumn = 3;
constexpr int kColumnGap = 2;

}  // namespace

PadGrid::PadGrid(QGridLayout* grid) : grid_(grid) { grid_->setColumnStretch(1, 1); }

void PadGrid::addLabelAndLock(TicketField& field) {
  grid_->addWidget(field.label, row_, 0);
  grid_->addWidget(field.lock, row_, 2);
}

void PadGrid::addSymbol(TicketField& field, QWidget* buyTarget, QWidget* sellTarget) {
  addLabelAndLock(field);
  auto* row = new QHBoxLayout;
  row->setSpacing(kButtonGap);
  row->addWidget(field.editor);
  if (buyTarget) row->addWidget(buyTarget);
  if (sellTarget) row->addWidget(sellTarget);
  row->addStretch();
  grid_->addLayout(row, row_++, 1);
}

void PadGrid::addName(QLabel* name, QLabel* currency) {
  auto* row = new QHBoxLayout;
  row->setSpacing(kButtonGap);
  row->addWidget(name, 1);
  if (currency) row->addWidget(currency);
  grid_->addLayout(row, row_++, 1, 1, 2);
}

void PadGrid::addList(TicketField& field) {
  addLabelAndLock(field);
  grid_->addWidget(field.editor, row_++, 1);
}

void PadGrid::addNumber(TicketField& field, QWidget* before) {
  addLabelAndLock(field);
  QHBoxLayout* row = field.number->row();
  if (before) row->insertWidget(0, before);
  grid_->addLayout(row, row_++, 1);
}

void PadGrid::addRow(QWidget* label, QWidget* value) {
  if (label) grid_->addWidget(label, row_, 0);
  grid_->addWidget(value, row_++, 1);
}

void PadGrid::addRow(QWidget* label, QLayout* value) {
  grid_->addWidget(label, row_, 0);
  grid_->addLayout(value, row_++, 1);
}

void PadGrid::addFigure(QWidget* label, QWidget* figure) {
  auto* row = new QHBoxLayout;
  row->addWidget(label, 1);
  row->addWidget(figure);
  grid_->addLayout(row, row_++, 0, 1, 3);
}

void PadGrid::addWide(QWidget* row) { grid_->addWidget(row, row_++, 0, 1, 3); }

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

void PadGrid::beside(QWidget* wide) { grid_->addWidget(wide, row_ - 1, kGapColumn + 1, 1, 2); }

void PadGrid::beside(QLayout* wide) { grid_->addLayout(wide, row_ - 1, kGapColumn + 1, 1, 2); }

void PadGrid::addButtons(const QList<QWidget*>& orders, const QList<QWidget*>& others) {
  grid_->addItem(new QSpacerItem(0, kButtonGap), row_, 0);
  grid_->setRowStretch(row_++, 1);
  auto* row = new QHBoxLayout;
  row->setSpacing(kButtonGap);
  for (QWidget* order : orders) row->addWidget(order, 2);
  const bool hasSecondColumn = grid_->columnCount() > kGapColumn;
  auto* apart = hasSecondColumn ? new QHBoxLayout : row;
  for (QWidget* other : others) apart->addWidget(other, 1);
  grid_->addLayout(row, row_, 0, 1, 3);
  if (!hasSecondColumn) return;
  apart->setSpacing(kButtonGap);
  grid_->addLayout(apart, row_, kGapColumn + 1, 1, 2);
}
