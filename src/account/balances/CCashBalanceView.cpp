#include "account/balances/CCashBalanceView.h"

#include "account/balances/CashFigures.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/MissingData.h"

CCashBalanceView::CCashBalanceView(Zone zone) : BalanceView(zone, {380, 156}), currencies_(new LabelValueGrid) {
  captionIcon = look::Icon::Cash;
  texts.title(this, Text::CashBalanceTitle);
  addButton(Text::RefreshButton, look::Icon::Refresh, [this] {
    if (account_) theModel().balances.RequestCashBalances(account_->id, account_->type);
  });
  if (account_) explainWhileEmpty(*currencies_, "CASHBALANCE_LISTSEARCH", account_->id, account_->type);
  addList(currencies_);
  setFocusProxy(currencies_);
}

void CCashBalanceView::FillGrid() { currencies_->setRecords(currencyFigures(zone_), currenciesOf(account_)); }
