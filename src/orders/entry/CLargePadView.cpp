#include "orders/entry/CLargePadView.h"

#include <QMenu>

#include "controls/edit/CFloatEdit.h"
#include "core/Format.h"
#include "core/Numbers.h"
#include "model/LotMath.h"
#include "orders/entry/CFeeCalculatorView.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadParts.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

using namespace Qt::StringLiterals;

namespace {

// How much of what can be bought "Max B" asks for.
constexpr struct {
  double ratio;
  int text;
} kShares[] = {
    {1, Text::MaxBuy}, {0.75, Text::ThreeQuartersMaxBuy}, {0.5, Text::HalfMaxBuy}, {0.25, Text::QuarterMaxBuy}};

bool unlocksForMaximum() { return theApp().m_mainStorage.options.current().unlockQtyMaxBuySell; }

}  // namespace

PadSpec CLargePadView::largePad(int title, const SubmitRules& rules) {
  return {.title = title,
          .rules = &rules,
          .band = {.percentExchanges = {u"SSE"_s, u"SZSE"_s}},
          .hasExchanges = true,
          .orderTypes = {u"AO"_s, u"LL"_s, u"EL"_s, u"NL"_s, u"SL"_s, u"MO"_s},
          .tellsOddLotPrice = true,
          .clearsPriceToo = true,
          .correctsLots = true,
          .enterPlacesOrder = true};
}

CLargePadView::CLargePadView(const PadSpec& description, TriggerPanel::Kind kind)
    : COrderTicketView(description),
      panel_(new TriggerPanel(kind, texts, this)),
      held_(texts.caption(pad::makeCheckBox(this), Text::Held)),
      allOrNothing_(texts.caption(pad::makeCheckBox(this), Text::AllOrNothing)),
      amount_(new QLabel(this)),
      fees_(new CButtonToolTip(look::Icon::Fees, this)),
      conditions_(new CButtonToolTip(this)) {
  pad::styleValue(*amount_);
  pad::makeSquare(*fees_);
  texts.tip(fees_, Text::CalculateOrderFeeTip);
  panel_->hide();
  connectSteps(
      panel_->price, [this](bool up) { panel_->StepTriggerPrice(up, shownSymbol()); }, kind == TriggerPanel::Short);
  connect(price_.edit, &CFloatEdit::valueChanged, this, &CLargePadView::UpdateAmount);
  connect(quantity_.edit, &CFloatEdit::valueChanged, this, &CLargePadView::UpdateAmount);
  connect(fees_, &QPushButton::clicked, this, &CLargePadView::OnFeeCalculator);
  connect(conditions_, &QPushButton::clicked, this, [this] { ToggleConditionPanel(panel_->isHidden()); });
}

void CLargePadView::ToggleConditionPanel(bool shown) {
  panel_->setVisible(shown);
  layout()->activate();
  CChildFrame* frame = GetParentFrame();
  if (frame && frame->state() == CChildFrame::State::Normal) frame->fitContent();
}

QWidget* CLargePadView::editorOf(PadField field) const {
  QWidget* own = COrderTicketView::editorOf(field);
  return own ? own : panel_->editorOf(field);
}

void CLargePadView::refuseField(PadField field, bool select) {
  if (panel_->editorOf(field)) ToggleConditionPanel(true);
  COrderTicketView::refuseField(field, select);
}

void CLargePadView::addTo(OrderDraft& order) const {
  order.held = held_->isChecked();
  order.allOrNothing = allOrNothing_->isChecked();
  panel_->readInto(order);
}

void CLargePadView::resetExtras() {
  held_->setChecked(false);
  allOrNothing_->setChecked(false);
  panel_->reset();
  if (shownSymbol()) panel_->showInstrument(*shownSymbol());
  UpdateAonState();
}

void CLargePadView::instrumentShown(const CSymbol& symbol) {
  panel_->showInstrument(symbol);
  UpdateAonState();
}

void CLargePadView::orderTypeShown() {
  panel_->showOrderType(orderTypeBox_->code(), takesPrice());
  UpdateAonState();
}

void CLargePadView::orderShown(const OrderFillRequest& order) {
  held_->setChecked(order.isHeld);
  allOrNothing_->setChecked(false);
}

void CLargePadView::UpdateAonState() {
  const bool allowed = !(shownSymbol() && isMainland(shownSymbol()->Exchange)) && orderTypeBox_->code() != u"AO";
  if (!allowed) allOrNothing_->setChecked(false);
  allOrNothing_->setEnabled(allowed);
}

void CLargePadView::UpdateAmount() {
  const double price = price_.edit->value(), quantity = quantity_.edit->value();
  amount_->setText(price * quantity != 0 ? FormatNumber(price * quantity, 2, true) : QString());
  if (CFeeCalculatorView* calculator = CFeeCalculatorView::current())
    calculator->FillFeeList(typedInstrument().exchange, GetSymbolText(), price, quantity);
}

void CLargePadView::OnFeeCalculator() {
  if (const CSymbol* symbol = shownSymbol())
    CFeeCalculatorView::open(symbol->Exchange, symbol->Symbol, price_.edit->value(), quantity_.edit->value());
}

bool CLargePadView::runWord(const QString& word, bool) {
  if (word == u"LOCKHELD") {
    held_->click();
    return true;
  }
  if (word != u"MAXB" && word != u"MAXS") return false;
  QAbstractButton* button = maximumButton(word == u"MAXB" ? BuySide : SellSide);
  if (button && (!isLocked(PadField::Quantity) || unlocksForMaximum())) button->click();
  return true;
}

QString CLargePadView::maxBuyCaption() const {
  const auto share = std::ranges::find_if(kShares, [this](const auto& one) { return one.ratio == maxBuyRatio_; });
  return theApp().GetText((share == std::end(kShares) ? kShares : share)->text);
}

// A menu that is dismissed asks all the same.
void CLargePadView::OnMaxBuyRightClick(const QPoint& at) {
  QMenu menu;
  for (const auto& share : kShares) menu.addAction(theApp().GetText(share.text))->setData(share.ratio);
  if (const QAction* chosen = menu.exec(at)) maxBuyRatio_ = chosen->data().toDouble();
  if (!isOpen()) return;
  UpdateSideCaptions();
  RequestMaxBuy();
}

void CLargePadView::RequestMaxBuy() {
  const CAccountType* own = account();
  const InstrumentKey typed = typedInstrument();
  if (!own || typed.code.isEmpty() || typed.exchange.isEmpty()) return;
  const double price = price_.edit->value();
  SendRequest(BuildOrdersMaxQtyToBuyRequest({.AccountID = own->AccountID,
                                             .AccountType = own->AccountType,
                                             .Exchange = typed.exchange,
                                             .Symbol = typed.code,
                                             .OrderType = price > 0 ? QString() : orderTypeBox_->code(),
                                             .price = price,
                                             .ratio = maxBuyRatio_}));
}

void CLargePadView::OnApiReply(const CApiReplyData& reply) {
  if (reply.API != u"ORDERS_MAXQTYTOBUY") return COrderTicketView::OnApiReply(reply);
  if (reply.element.is("ANSWER") && InstrumentKey::askedBy(reply) == typedInstrument())
    setMaximum(leadingDouble(reply.element.attr("MaxQty")));
}

// The mainland takes the odd rest with the whole lots.
void CLargePadView::sellAtMost(double holding) {
  const CSymbol* symbol = shownSymbol();
  if (!symbol || GetSymbolText().isEmpty()) return;
  setMaximum(downToWholeLots(holding, isMainland(symbol->Exchange) ? 1 : symbol->LotSize));
}

void CLargePadView::setMaximum(double quantity) {
  if (unlocksForMaximum()) unlock(PadField::Quantity);
  quantity_.edit->SetValue(quantity);
  FocusAfterEntry(true);
}
