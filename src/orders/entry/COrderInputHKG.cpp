#include "orders/entry/COrderInputHKG.h"

#include <QHBoxLayout>

#include "controls/button/CLinkButton.h"
#include "controls/text/ColourControls.h"
#include "core/Format.h"
#include "core/Numbers.h"
#include "model/requests/Requests.h"
#include "orders/entry/OrderButton.h"
#include "orders/entry/PadGrid.h"
#include "orders/entry/PadParts.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FormZoom.h"

using namespace Qt::StringLiterals;

namespace {

const PadSpec& fullPad() {
  static const PadSpec made = [] {
    PadSpec pad = CLargePadView::largePad(Text::PlaceOrderTitle, kFullPadRules);
    pad.narrowsToSide = true;
    return pad;
  }();
  return made;
}

// A saved window that is wider than this had its panel open.
constexpr int kWidthWithoutPanel = 360;
constexpr qintptr kTriggerSymbol = 1;  // marks the request for the instrument that triggers the order

}  // namespace

COrderInputHKG::COrderInputHKG()
    : CLargePadView(fullPad(), TriggerPanel::Full),
      nominal_(makeFigure(Text::Nominal)),
      lotSize_(makeFigure(Text::LotSize)),
      buyingPower_(makeFigure(Text::BuyingPower)),
      holdings_(makeFigure(Text::Holdings)),
      cashLedger_(makeFigure(Text::CashLedger)),
      assetValue_(makeFigure(Text::ProjAssetValue)),
      maxBuy_(new CButtonToolTip(this)),
      maxSell_(texts.caption(new CButtonToolTip(this), Text::MaxSell)),
      otherSide_(new CButtonToolTip(this)) {
  texts.tip(conditions_, Text::ConditionSetting);
  conditions_->setText(u">>>"_s);
  layOut();
  orderTabs({}, QList<QWidget*>{held_, allOrNothing_, maxBuy_, maxSell_, otherSide_, conditions_} << panel_->editors()
                                                                                                  << fees_);
  connect(panel_, &TriggerPanel::triggerSymbolLeft, this, &COrderInputHKG::OnEnKillfocusEditTriggerSymbol);
  connect(maxBuy_, &QPushButton::clicked, this, &COrderInputHKG::RequestMaxBuy);
  connect(maxBuy_, &CButtonToolTip::menuRequested, this, &COrderInputHKG::OnMaxBuyRightClick);
  connect(maxSell_, &QPushButton::clicked, this, &COrderInputHKG::OnMaxSell);
  connect(otherSide_, &QPushButton::clicked, this, &COrderInputHKG::OnToggleSide);
}

COrderInputHKG::Figure COrderInputHKG::makeFigure(int caption) {
  Figure figure{texts.caption(new QLabel(this), caption), new CColorStatic(this)};
  pad::styleValue(*figure.value);
  figure.value->SetBkColor(look::kPaper);
  figure.value->setContentsMargins({});
  figure.clear();
  return figure;
}

// Red is readable on white only.
void COrderInputHKG::Figure::show(double shown, int decimals) {
  number = shown;
  value->setText(FormatNumber(number, decimals, true));
  value->setAutoFillBackground(number < 0);
  value->SetTextColor(number < 0 ? look::kDown : look::kInk);
}

void COrderInputHKG::Figure::clear() {
  show(0, 0);
  value->clear();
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

  auto* amount = new QHBoxLayout;
  amount->setSpacing(4);
  amount->addWidget(amount_, 1);
  amount->addWidget(fees_);
  pad::makeLarge(*conditions_, false);

  PadGrid grid(rows);
  grid.addList(fields_.at(PadField::Exchange));
  grid.beside(texts.caption(new QLabel(this), Text::Currency), currencyLabel_);
  grid.addSymbol(fields_.at(PadField::Symbol), targetButtons_[BuySide], targetButtons_[SellSide]);
  grid.beside(nominal_.label, nominal_.value);
  grid.addName(nameLabel_, nullptr);
  grid.beside(lotSize_.label, lotSize_.value);
  grid.addNumber(fields_.at(PadField::Price), refreshButton_);
  grid.beside(texts.caption(new QLabel(this), Text::TransactionAmount));
  grid.addNumber(fields_.at(PadField::Quantity), pad::makeBlank());
  grid.beside(amount);
  grid.addList(fields_.at(PadField::OrderType));
  grid.beside(held_);
  grid.addRule();
  grid.addFigure(buyingPower_.label, buyingPower_.value);
  grid.beside(maxBuy_);
  grid.addFigure(holdings_.label, holdings_.value);
  grid.beside(maxSell_);
  grid.addFigure(cashLedger_.label, cashLedger_.value);
  grid.beside(allOrNothing_);
  grid.addFigure(assetValue_.label, assetValue_.value);
  grid.beside(otherSide_);
  grid.addButtons({orderButtons_[BuySide], orderButtons_[SellSide]}, {clearButton_, conditions_});
}

void COrderInputHKG::RestoreLayoutFields(const QStringList& fields) {
  CLargePadView::RestoreLayoutFields(fields);
  ToggleConditionPanel(GetParentFrame()->place().width() > zoomedWidth(kWidthWithoutPanel, zoomType()));
}

void COrderInputHKG::ToggleConditionPanel(bool shown) {
  conditions_->setText(shown ? u"<<<"_s : u">>>"_s);
  CLargePadView::ToggleConditionPanel(shown);
}

// Also comes after a new logon, with the balances of now.
void COrderInputHKG::OnLanguageChanged() {
  CLargePadView::OnLanguageChanged();
  ShowCashBalances();
  ShowStockBalance();
}

void COrderInputHKG::UpdateSideCaptions() {
  CLargePadView::UpdateSideCaptions();
  maxBuy_->setText(maxBuyCaption());
  otherSide_->setText(withKey(u"B ~ S"_s, "TOGGLEBS"));
}

void COrderInputHKG::resetExtras() {
  CLargePadView::resetExtras();
  askedTrigger_ = {};
  holdings_.clear();
  ShowStockBalance();  // of an instrument that has stayed
}

void COrderInputHKG::instrumentShown(const CSymbol& symbol) {
  CLargePadView::instrumentShown(symbol);
  lotSize_.show(symbol.LotSize, 0);
}

void COrderInputHKG::instrumentGone() {
  for (Figure* figure : {&nominal_, &lotSize_, &holdings_}) figure->clear();
}

void COrderInputHKG::exchangeShown() { panel_->FillSendTimeCombo(typedInstrument().exchange); }

void COrderInputHKG::orderShown(const OrderFillRequest& order) {
  CLargePadView::orderShown(order);
  ShowStockBalance();
}

void COrderInputHKG::ShowPriceInfo(double nominal) { nominal != 0 ? nominal_.show(nominal, 3) : nominal_.clear(); }

void COrderInputHKG::ShowBalances(const CBalanceForNewOrder& balance) {
  holdings_.show(balance.Holding, 0);
  buyingPower_.show(balance.AIOBP, 2);
  knownBuyingPower_ = balance.BP;
  CLargePadView::ShowBalances(balance);
}

bool COrderInputHKG::runWord(const QString& word, bool isHeld) {
  if (word != u"TOGGLEBS") return CLargePadView::runWord(word, isHeld);
  if (!isHeld) OnToggleSide();
  return true;
}

void COrderInputHKG::OnToggleSide() {
  if (const auto only = side()) enableSides(*only == SellSide, *only == BuySide);
}

void COrderInputHKG::OnMaxSell() { sellAtMost(holdings_.number); }

void COrderInputHKG::OnEnKillfocusEditTriggerSymbol(const QString& text) {
  const InstrumentKey typed = InstrumentKey::typed(text, typedInstrument().exchange);
  if (typed.code.isEmpty() || !isOpen()) return;
  panel_->setTriggerCode(typed.code);
  panel_->setTriggerSymbol(typed.loaded());
  if (typed.loaded() || typed == askedTrigger_) return;
  if (SendRequestWithContext(BuildSymbolListSingleRequest(typed.code, typed.exchange), kTriggerSymbol))
    askedTrigger_ = typed;
}

void COrderInputHKG::triggerSymbolAnswered(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWER") || InstrumentKey::askedBy(reply) != askedTrigger_) return;
  if (const CSymbol* symbol = askedTrigger_.loaded()) {
    askedTrigger_ = {};
    return panel_->setTriggerSymbol(symbol);
  }
  CAlertDlg::Show(Text::InvalidSymbol);
  if (isOpen()) refuseField(PadField::TriggerSymbol, true);
}

void COrderInputHKG::OnApiReply(const CApiReplyData& reply) {
  if (reply.callerTag == kTriggerSymbol) return triggerSymbolAnswered(reply);
  if (reply.API != u"BUYINGPOWERAIO") return CLargePadView::OnApiReply(reply);
  if (reply.element.is("ANSWER")) buyingPower_.show(leadingDouble(reply.element.attr("AIOBP")), 2);
}

void COrderInputHKG::OnApiPush(const CApiReplyData& push) {
  if (push.API == u"PUSH_CSH_ALL") ShowCashBalances();
  if (push.API == u"PUSH_INS_BAL") ShowStockBalance();
}

void COrderInputHKG::ShowCashBalances() {
  const CAccountType* own = account();
  const CPortfolio* cash =
      own ? theApp().m_mainStorage.balances.GetPortfolio(own->AccountID, own->AccountType) : nullptr;
  if (!cash) return;
  cashLedger_.show(cash->Ledger, 2);
  assetValue_.show(cash->PrjNW, 2);
  // The buying power of such an account is more than its portfolio tells.
  if (own->IsRestrictionFlag20Set() && cash->ClientBP != knownBuyingPower_) {
    SendRequest(BuildBuyingPowerAioRequest(own->AccountID, own->AccountType));
    return;
  }
  knownBuyingPower_ = cash->ClientBP;
  buyingPower_.show(knownBuyingPower_, 2);
}

void COrderInputHKG::ShowStockBalance() {
  const CAccountType* own = account();
  const CSymbol* symbol = shownSymbol();
  if (!own || !symbol) return;
  const CInstrumentBalance* holding = theApp().m_mainStorage.balances.GetInstrumentBalance(
      own->AccountID, own->AccountType, symbol->Exchange, symbol->Symbol);
  if (holding) holdings_.show(holding->Ledger, 0);
}
