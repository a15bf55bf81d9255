#include "orders/entry/COrderInputHKG.h"

#include <QHBoxLayout>

#include "orders/entry/BalanceFigures.h"
#include "orders/entry/Conditions.h"
#include "orders/entry/HongKongPads.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/MaxButtons.h"
#include "orders/parts/OrderAmount.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/TargetMarks.h"
#include "orders/parts/TwoButtons.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FormZoom.h"

namespace {
// A saved window that is wider than this had its panel open.
constexpr int kWidthWithoutPanel = 360;
// Room for a price of four digits: it would widen the pad, and move the windows beside it.
constexpr int kPriceWidth = 56;
}  // namespace

COrderInputHKG::COrderInputHKG() : COrderTicketView(hongKongPad(kFullPadRules)) {
  using enum PadField;
  const auto& sides = add<NarrowingButtons>();
  addLargePadParts(*this, Text::TransactionAmount);
  const auto& figures = add<BalanceFigures>();
  const auto& maximum = add<MaxButtons>([&figures] { return figures.sellable(); });
  const auto& conditions = add<Conditions>(TriggerPanel::Full);
  const PadFigure& amount = find<OrderAmount>()->figure;
  QWidget *fees = find<FeeButton>()->button, *clear = find<ClearButton>()->button;
  pad::makeLarge(*conditions.button, false);
  figures.nominal.value()->setMinimumWidth(kPriceWidth);

  auto* halves = new QHBoxLayout(this);
  halves->setContentsMargins(8, 8, 8, 8);
  halves->setSpacing(14);
  auto* rows = new QGridLayout;
  rows->setHorizontalSpacing(4);
  rows->setVerticalSpacing(look::kSizes[0].gap);
  halves->addLayout(rows);
  halves->addWidget(conditions.panel);
  auto* amountWithFees = new QHBoxLayout;
  amountWithFees->setSpacing(4);
  amountWithFees->addWidget(amount.value(), 1);
  amountWithFees->addWidget(fees);

  PadGrid grid(*this, rows);
  grid.add(Exchange);
  grid.beside(texts.caption(new QLabel(this), Text::Currency), picker().currency);
  grid.addSymbol(find<TargetMarks>()->marks());
  grid.beside(figures.nominal);
  grid.addName(PadGrid::WithoutCurrency);
  grid.beside(figures.lotSize);
  grid.add(Price, find<PriceRefresh>()->button);
  grid.beside(amount.label);
  grid.add(Quantity, pad::makeBlank());
  grid.beside(amountWithFees);
  grid.add(OrderType);
  grid.beside(editorOf(Held));
  grid.addRule();
  grid.addFigure(figures.buyingPower);
  grid.beside(maximum.buy);
  grid.addFigure(figures.holdings);
  grid.beside(maximum.sell);
  grid.addFigure(figures.cashLedger);
  grid.beside(editorOf(AllOrNothing));
  grid.addFigure(figures.assetValue);
  grid.beside(sides.otherSide);
  grid.addButtons({clear, conditions.button});

  const QList<QWidget*> extras{clear,        editorOf(Held),  editorOf(AllOrNothing), maximum.buy,
                               maximum.sell, sides.otherSide, conditions.button};
  focus().orderTabs({Exchange, Symbol, Price, Quantity, OrderType}, extras + conditions.panel->editors() << fees);
}

void COrderInputHKG::RestoreLayoutFields(const QStringList& fields) {
  COrderTicketView::RestoreLayoutFields(fields);
  const CChildFrame& frame = *GetParentFrame();
  // A pad of the default layout is saved without a place. It has room for the panel, which is then open.
  const CAccountSettings* saved = theModel().accounts.GetSetting(GetLayoutEntry(frame).first);
  const bool isOfDefaultLayout = saved && LayoutEntry::parse(saved->SettingValue).place.isEmpty();
  const bool hadPanel = frame.place().width() > zoomedWidth(kWidthWithoutPanel, zoomType());
  find<Conditions>()->ToggleConditionPanel(isOfDefaultLayout || hadPanel);
}
