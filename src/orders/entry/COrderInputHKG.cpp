#include "orders/entry/COrderInputHKG.h"

#include <QCheckBox>
#include <QHBoxLayout>

#include "controls/button/CColorButton.h"
#include "controls/button/CLinkButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/text/ColourControls.h"
#include "core/Format.h"
#include "core/Numbers.h"
#include "look/Look.h"
#include "model/requests/Requests.h"
#include "orders/entry/CFeeCalculatorView.h"
#include "orders/entry/MaxBuyMenu.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadGrid.h"
#include "orders/entry/PadParts.h"
#include "orders/entry/TriggerPanel.h"
#include "orders/ticket/LotMath.h"
#include "orders/ticket/PadRules.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

namespace {

const PadSpec kFullPad{
    .title = 400015,
    .rules = &kFullPadRules,
    .band = {.percentExchanges = {QStringLiteral("SSE"), QStringLiteral("SZSE")}},
    .hasExchanges = true,
    .orderTypes = {QStringLiteral("AO"), QStringLiteral("LL"), QStringLiteral("EL"), QStringLiteral("NL"),
                   QStringLiteral("SL"), QStringLiteral("MO")},
    .tellsOddLotPrice = true,
    .clearsPriceToo = true,
    .narrowsToSide = true,
    .enterPlacesOrder = true,
};

// A saved window that is wider than this had its panel open.
constexpr int kWidthWithoutPanel = 360;
constexpr qintptr kTriggerSymbol = 1;  // marks the request for the instrument that triggers the order

bool isMainland(const QString& exchange) { return exchange == u"SSE" || exchange == u"SZSE"; }

}  // namespace

COrderInputHKG::COrderInputHKG()
    : COrderTicketView(kFullPad),
      panel_(new TriggerPanel(TriggerPanel::Full, texts, this)),
      nominalFigure_(makeFigure(103709)),
      lotSize_(makeFigure(103565)),
      amount_(makeFigure(104234)),
      buyingPower_(makeFigure(103060)),
      holdings_(makeFigure(103452)),
      cashLedger_(makeFigure(103103)),
      assetValue_(makeFigure(103705)),
      held_(new QCheckBox(this)),
      allOrNothing_(new QCheckBox(this)),
      fees_(new CButtonToolTip(look::Icon::Fees, this)),
      maxBuy_(new CButtonToolTip(this)),
      maxSell_(new CButtonToolTip(this)),
      otherSide_(new CButtonToolTip(this)),
      conditions_(new CButtonToolTip(this)) {
  texts.caption(held_, 103404);
  texts.caption(allOrNothing_, 103012);
  texts.caption(maxSell_, 103643);
  texts.tip(fees_, 500003);
  texts.tip(conditions_, 105457);
  layOut();
  connect(panel_, &TriggerPanel::triggerSymbolEntered, this, &COrderInputHKG::askTriggerSymbol);
  connect(panel_, &TriggerPanel::stepped, this, [this](bool up) { panel_->stepPrice(up, shownSymbol()); });
  connect(fees_, &QPushButton::clicked, this, [this] {
    if (const CSymbol* symbol = shownSymbol())
      CFeeCalculatorView::open(symbol->Exchange, symbol->Symbol, priceEdit_->value(), quantityEdit_->value());
  });
  connect(maxBuy_, &QPushButton::clicked, this, [this] { askMaximum(); });
  connect(maxBuy_, &CButtonToolTip::menuRequested, this, [this](const QPoint& at) {
    maxBuyRatio_ = chooseMaxBuyRatio(at, maxBuyRatio_);
    maxBuy_->setText(maxBuyCaption(maxBuyRatio_));
    askMaximum();
  });
  connect(maxSell_, &QPushButton::clicked, this, [this] {
    const CSymbol* symbol = shownSymbol();
    if (!symbol) return;
    const double held = std::max(0.0, leadingDouble(QString(holdings_.value->text()).remove(u',')));
    setMaximum(isMainland(symbol->Exchange) ? held : downToWholeLots(held, symbol->LotSize));
  });
  connect(otherSide_, &QPushButton::clicked, this, &COrderInputHKG::toggleSide);
  connect(conditions_, &QPushButton::clicked, this, [this] { showPanel(panel_->isHidden()); });
}

COrderInputHKG::Figure COrderInputHKG::makeFigure(int caption) {
  Figure figure{texts.caption(new QLabel(this), caption), new CColorStatic(this)};
  pad::styleValue(*figure.value);
  return figure;
}

void COrderInputHKG::Figure::show(double number, int decimals, bool coloured) {
  value->setText(FormatNumber(number, decimals, true));
  const bool warns = coloured && number < 0;  // red is readable on white only
  value->SetBkColor(warns ? look::kPaper : look::kWindow);
  value->SetTextColor(warns ? look::kDown : look::kInk);
}

void COrderInputHKG::layOut() {
  auto* parts = new QHBoxLayout(this);
  parts->setContentsMargins(8, 8, 8, 8);
  parts->setSpacing(14);
  auto* rows = new QGridLayout;
  rows->setHorizontalSpacing(4);
  rows->setVerticalSpacing(look::kSizes[0].gap);
  parts->addLayout(rows);
  parts->addWidget(panel_);

  auto* amountRow = new QHBoxLayout;
  amountRow->addWidget(amount_.value, 1);
  amountRow->addWidget(fees_);
  auto* amount = new QWidget(this);
  amountRow->setContentsMargins(0, 0, 0, 0);
  amount->setLayout(amountRow);
  pad::makeSquare(*fees_);
  pad::makeLarge(*conditions_, false);

  PadGrid grid(rows);
  grid.addList(fields_.at(PadField::Exchange));
  grid.beside(texts.caption(new QLabel(this), 103158), currencyLabel_);
  grid.addSymbol(fields_.at(PadField::Symbol), targetButtons_[BuySide], targetButtons_[SellSide]);
  grid.beside(nominalFigure_.label, nominalFigure_.value);
  grid.addName(nameLabel_, nullptr);
  grid.beside(lotSize_.label, lotSize_.value);
  grid.addNumber(fields_.at(PadField::Price), refreshButton_);
  grid.beside(amount_.label);
  grid.addNumber(fields_.at(PadField::Quantity));
  grid.beside(amount);
  grid.addList(fields_.at(PadField::OrderType));
  grid.beside(held_);
  grid.addRule();
  grid.addRow(buyingPower_.label, buyingPower_.value);
  grid.beside(maxBuy_);
  grid.addRow(holdings_.label, holdings_.value);
  grid.beside(maxSell_);
  grid.addRow(cashLedger_.label, cashLedger_.value);
  grid.beside(allOrNothing_);
  grid.addRow(assetValue_.label, assetValue_.value);
  grid.beside(otherSide_);
  grid.addButtons({orderButtons_[BuySide], orderButtons_[SellSide]}, {clearButton_, conditions_});
}

void COrderInputHKG::OnInitialUpdate() {
  COrderTicketView::OnInitialUpdate();
  showCash();
  showPanel(false);
}

void COrderInputHKG::RestoreLayoutFields(const QStringList& fields) {
  COrderTicketView::RestoreLayoutFields(fields);
  const double growth = double(look::kSizes[zoomType()].text) / look::kSizes[0].text;
  showPanel(GetParentFrame()->place().width() > kWidthWithoutPanel * growth);
}

void COrderInputHKG::showPanel(bool shown) {
  panel_->setVisible(shown);
  conditions_->setText(shown ? QStringLiteral("<<<") : QStringLiteral(">>>"));
  CChildFrame* frame = GetParentFrame();
  if (frame && frame->state() == CChildFrame::State::Normal) frame->fitContent();
}

void COrderInputHKG::OnLanguageChanged() {
  COrderTicketView::OnLanguageChanged();
  maxBuy_->setText(maxBuyCaption(maxBuyRatio_));
  otherSide_->setText(QStringLiteral("B ~ S\r\n") + theApp().m_mainStorage.options.GetActionKeyText(
                                                        QStringLiteral("ZoneA"), QStringLiteral("TOGGLEBS")));
}

void COrderInputHKG::addTo(OrderDraft& order) const {
  order.held = held_->isChecked();
  order.allOrNothing = allOrNothing_->isChecked();
  panel_->readInto(order);
}

void COrderInputHKG::resetExtras() {
  held_->setChecked(false);
  allOrNothing_->setChecked(false);
  holdings_.value->clear();
  amount_.value->clear();
  panel_->reset();
  allowAllOrNothing();
}

void COrderInputHKG::instrumentShown(const CSymbol& symbol) {
  lotSize_.show(symbol.LotSize, 0, false);
  panel_->showInstrument(symbol);
  allowAllOrNothing();
}

void COrderInputHKG::instrumentGone() {
  for (const Figure* figure : {&nominalFigure_, &lotSize_}) figure->value->clear();
}

void COrderInputHKG::exchangeShown() { panel_->showExchange(exchangeText()); }

void COrderInputHKG::orderTypeShown() {
  panel_->showOrderType(orderTypeBox_->code(), takesPrice());
  allowAllOrNothing();
}

void COrderInputHKG::orderShown(const OrderFillRequest& order) {
  held_->setChecked(order.isHeld);
  allOrNothing_->setChecked(false);
}

void COrderInputHKG::allowAllOrNothing() {
  const bool allowed = !(shownSymbol() && isMainland(shownSymbol()->Exchange)) && orderTypeBox_->code() != u"AO";
  if (!allowed) allOrNothing_->setChecked(false);
  allOrNothing_->setEnabled(allowed);
}

void COrderInputHKG::pricesKnown(double nominal, double, double) {
  if (nominal != 0)
    nominalFigure_.show(nominal, 3, false);
  else
    nominalFigure_.value->clear();
}

void COrderInputHKG::balancesKnown(const CBalanceForNewOrder& balance) {
  holdings_.show(balance.Holding, 0, true);
  buyingPower_.show(balance.AIOBP, 2, true);
  knownBuyingPower_ = balance.BP;
}

void COrderInputHKG::amountChanged() {
  const double price = priceEdit_->value(), quantity = quantityEdit_->value();
  amount_.show(price * quantity, 2, false);
  if (CFeeCalculatorView* calculator = CFeeCalculatorView::current())
    calculator->FillFeeList(exchangeText(), GetSymbolText(), price, quantity);
}

bool COrderInputHKG::stepExtra(bool up) {
  if (!panel_->isPriceFocused()) return false;
  panel_->stepPrice(up, shownSymbol());
  return true;
}

bool COrderInputHKG::runWord(const QString& word) {
  const std::pair<const char*, QAbstractButton*> buttons[] = {
      {"LOCKHELD", held_}, {"MAXB", maxBuy_}, {"MAXS", maxSell_}};
  for (const auto& [name, button] : buttons)
    if (word == QLatin1String(name)) {
      button->click();
      return true;
    }
  return false;
}

void COrderInputHKG::toggleSide() {
  if (const auto only = side()) enableSides(*only == SellSide, *only == BuySide);
}

void COrderInputHKG::focusField(PadField field, bool select) {
  if (fields_.contains(field)) return COrderTicketView::focusField(field, select);
  showPanel(true);
  panel_->focus(field, select);
}

void COrderInputHKG::setNumber(PadField field, double value) {
  if (field == PadField::TriggerPrice) return panel_->setTriggerPrice(value);
  COrderTicketView::setNumber(field, value);
}

void COrderInputHKG::askTriggerSymbol(const QString& typed) {
  const QString exchange = exchangeText();
  const QString code = exchange == u"HKG" ? typed.rightJustified(5, u'0') : typed;
  askedTrigger_ = code;
  const CSymbol* known = theApp().m_mainStorage.symbols.GetSymbol(code, exchange);
  panel_->setTriggerSymbol(code, known);
  if (!known) SendRequestWithContext(BuildSymbolListSingleRequest(code, exchange), kTriggerSymbol);
}

void COrderInputHKG::OnApiReply(const CApiReplyData& reply) {
  const XmlNode& answer = reply.element;
  if (reply.API == u"SYMBOL_LISTSINGLE" && reply.callerTag == kTriggerSymbol) {
    if (!answer.is("ANSWER")) return;
    const QString code = answer.attr("Symbol");
    if (code == askedTrigger_)
      panel_->setTriggerSymbol(code, theApp().m_mainStorage.symbols.GetSymbol(code, answer.attr("Exchange")));
    return;
  }
  if (reply.API == u"BUYINGPOWERAIO") {
    if (answer.is("ANSWER")) buyingPower_.show(leadingDouble(answer.attr("AIOBP")), 2, true);
    return;
  }
  COrderTicketView::OnApiReply(reply);
}

void COrderInputHKG::OnApiPush(const CApiReplyData& push) {
  if (push.API == u"PUSH_CSH_ALL") showCash();
  if (push.API == u"PUSH_INS_BAL") showHolding();
}

void COrderInputHKG::showCash() {
  if (!account_) return;
  const CPortfolio* cash = theApp().m_mainStorage.balances.GetPortfolio(account_->AccountID, account_->AccountType);
  if (!cash) return;
  cashLedger_.show(cash->Ledger, 2, true);
  assetValue_.show(cash->PrjNW, 2, true);
  if (account_->IsRestrictionFlag20Set() && cash->ClientBP != knownBuyingPower_) {
    SendRequest(BuildBuyingPowerAioRequest(account_->AccountID, account_->AccountType));
    return;
  }
  if (!account_->IsRestrictionFlag20Set()) knownBuyingPower_ = cash->ClientBP;
  buyingPower_.show(knownBuyingPower_, 2, true);
}

void COrderInputHKG::showHolding() {
  if (!account_ || GetSymbolText().isEmpty()) return;
  const CInstrumentBalance* holding = theApp().m_mainStorage.balances.GetInstrumentBalance(
      account_->AccountID, account_->AccountType, exchangeText(), GetSymbolText());
  if (holding) holdings_.show(holding->Ledger, 0, true);
}
