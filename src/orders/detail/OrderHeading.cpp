#include "orders/detail/OrderHeading.h"

#include <QGridLayout>

#include "controls/text/ColourControls.h"
#include "look/Look.h"
#include "model/ModelHost.h"
#include "model/records/COrders.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/views/FormTexts.h"

namespace {

void makeBanner(QLabel& label, int fontPixels) {
  label.setAlignment(Qt::AlignCenter);
  label.setFont(look::font(fontPixels, QFont::Bold));
  label.setMinimumHeight(35);
}

}  // namespace

OrderHeading::OrderHeading(FormTexts& texts)
    : number_(new CColorStatic),
      exchange_(new CColorStatic),
      side_(new CColorStatic),
      status_(new CColorStatic),
      gone_(new QLabel) {
  auto* grid = new QGridLayout(this);
  grid->setContentsMargins(5, 0, 0, 0);
  grid->setHorizontalSpacing(8);
  grid->setVerticalSpacing(0);
  const auto addRow = [&](int row, int caption, QLabel* value, QFont::Weight weight) {
    auto* label = texts.caption(new QLabel, caption);
    look::setTextColour(*label, look::kInkSoft);
    value->setFont(look::font(look::kSizes[0].text, weight));
    value->setTextInteractionFlags(Qt::TextSelectableByMouse);
    grid->addWidget(label, row, 0);
    grid->addWidget(value, row, 1);
  };
  addRow(0, Text::OrderNo, number_, QFont::Bold);
  addRow(1, Text::Exchange, exchange_, QFont::Medium);
  for (const int column : {1, 2, 3}) grid->setColumnStretch(column, column == 1 ? 3 : 2);
  makeBanner(*side_, 20);
  makeBanner(*status_, 15);
  side_->SetTextColor(look::kPaper);
  grid->addWidget(side_, 0, 2, 2, 1);
  grid->addWidget(status_, 0, 3, 2, 1);
  look::setTextColour(*gone_, look::kError);
  gone_->setWordWrap(true);
  grid->addWidget(gone_, 2, 0, 1, 4);
}

void OrderHeading::showOrder(const COrders& order) {
  number_->setText(order.OrderNo);
  exchange_->setText(order.Exchange);
  side_->setText(order.FormatSide());
  side_->SetBkColor(order.IsBuy ? look::kBuyText : look::kSellText);
  status_->setText(FormatStatusText(order));
  status_->SetBkColor(QColor(order.StatusBackColor));
  showWhetherGone(order);
}

// Tells that the order has gone, or that it may only not have been loaded yet. Looks again every 250 ms, since an empty
// list of orders comes without an event.
void OrderHeading::showWhetherGone(const COrders& order) {
  const bool isAwaited = !order.isLinked() && isBookIncompleteFor(order);
  gone_->setVisible(!order.isLinked());
  gone_->setText(textOf(isAwaited ? Text::OrderMayHaveChanged : Text::OrderHasLeftTheBook));
  look_.stop();
  if (isAwaited) look_.startOnce(std::chrono::milliseconds(250), [this, &order] { showWhetherGone(order); });
}
