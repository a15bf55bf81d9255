#include "account/balances/CCashSummaryView.h"

#include <QPushButton>

#include "account/balances/CashFigures.h"
#include "controls/text/ColourControls.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/MissingData.h"

CashSummary::CashSummary(Zone zone) : BalanceView(zone, {380, 236}), summary_(new LabelValueGrid) {
  captionIcon = look::Icon::Cash;
  addButton(Text::RefreshButton, look::Icon::Refresh, [this] {
    if (account_) requestFigures(*account_);
  });
  if (account_) explainWhileEmpty(*summary_, "CASH_PORTFOLIO", account_->id, account_->type);
  addList(summary_);
  setFocusProxy(summary_);
}

void CashSummary::requestFigures(const TradingAccount& account) {
  CBalanceStorage& balances = theModel().balances;
  balances.RequestPortfolio(account.id, account.type);
  // The list of holdings shows the market value, too: both are to be of the same moment.
  balances.RequestInstrumentBalances(account.id, account.type);
}

void CashSummary::FillGrid() {
  if (!account_) return;
  portfolio_ = theModel().balances.GetPortfolio(account_->id, account_->type);
  summary_->setRecords(summaryFigures(zone_, account_->type), std::vector(portfolio_ ? 1 : 0, portfolio_));
}

CCashSummaryView::CCashSummaryView()
    : CashSummary(Zone::HongKong),
      detail_(new LabelValueGrid),
      turn_(addButton(Text::DetailButton, look::Icon::Detail,
                      [this] {
                        showPage(!showsDetail_);
                        setFocus();
                      })),
      multiCurrency_(texts.caption(new QLabel, Text::IncludeMultiCurrency)) {
  look::setTextColour(*multiCurrency_, look::kInkSoft);
  multiCurrency_->setIndent(4);
  addToBar(multiCurrency_);
  if (account_) explainWhileEmpty(*detail_, "CASHBALANCE_LISTSEARCH", account_->id, account_->type);
  addList(detail_);
  texts.add([this] { showPage(showsDetail_); });
}

void CCashSummaryView::requestFigures(const TradingAccount& account) {
  CashSummary::requestFigures(account);
  theModel().balances.RequestCashBalances(account.id, account.type);
}

void CCashSummaryView::FillGrid() {
  CashSummary::FillGrid();
  multiCurrency_->setVisible(portfolio_ && portfolio_->CCYCnt > 1);
  detail_->setRecords(currencyFigures(zone_), currenciesOf(account_));
}

void CCashSummaryView::showPage(bool detail) {
  const bool hadKeyboard = summary_->hasFocus() || detail_->hasFocus();
  showsDetail_ = detail;
  summary_->setVisible(!detail);
  detail_->setVisible(detail);
  setFocusProxy(detail ? detail_ : summary_);
  if (hadKeyboard) setFocus();  // the list that is hidden has handed it to a button
  turn_->setText(textOf(detail ? Text::BackButton : Text::DetailButton));
  setWindowTitle(textOf(detail ? Text::CashBalanceTitle : Text::IntegratedBalanceTitle));
}

QStringList CCashSummaryView::GetLayoutFields() const { return {QLatin1String(showsDetail_ ? "D" : "S")}; }

void CCashSummaryView::RestoreLayoutFields(const QStringList& fields) { showPage(fields.value(0) == u"D"); }

CCashSummaryGlobalView::CCashSummaryGlobalView() : CashSummary(Zone::Global), currency_(new CColorStatic) {
  texts.title(this, Text::IntegratedBalanceTitle);
  ApplyLargeBoldFont(*currency_);
  look::setTextColour(*currency_, look::kBuyText);
  addField(Text::Currency, currency_);
}

void CCashSummaryGlobalView::FillGrid() {
  CashSummary::FillGrid();
  if (portfolio_) currency_->setText(portfolio_->Currency);
}
