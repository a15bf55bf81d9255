#include "account/balances/CashFigures.h"

#include "core/Format.h"
#include "model/storages/CMainStorage.h"
#include "resources/Text.h"

namespace {

template <class Record>
LabelValue<Record> amountRow(int label, std::type_identity_t<std::function<double(const Record&)>> amount) {
  return {label, [=](const Record& record) { return FormatAmount(amount(record)); }, negativeInRed};
}

template <class Record>
double cashInOut(const Record& record) {
  return record.CashIn - record.CashOut;
}

QString dueTomorrow(const CCashBalance& cash) {
  return cash.Currency == u"CNY" ? FormatAmount(cash.LdgT1) : QStringLiteral("N/A");
}

}  // namespace

std::vector<LabelValue<CPortfolio>> summaryFigures(Zone zone, const QString& accountType) {
  using P = CPortfolio;
  std::vector<LabelValue<P>> rows;
  const auto add = [&](int label, auto amount) { rows.push_back(amountRow<P>(label, amount)); };
  if (zone.isHongKong()) rows.push_back({Text::Currency, [zone](const P&) { return zone.currency(); }});
  add(Text::CashLedgerShort, &P::Ledger);
  add(Text::BuyingPower, &P::ClientBP);
  add(Text::CashInOut, cashInOut<P>);
  add(Text::MonthToDateInterest, &P::MTDInterest);
  if (zone.isGlobal()) add(Text::NextDayBalance, &P::AdjustedOpening);
  add(Text::HoldingMarketValue, &P::MarketValue);
  if (accountType == u"U") {  // a cash account, which has no margin
    add(Text::ShortSellValue, &P::LoanValue);
  } else {
    add(Text::MarginableAsset, &P::MarginableValue);
    add(Text::LoanValue, &P::LoanValue);
    add(Text::MarginLimit, &P::MarginLimit);
  }
  add(Text::ProjectedNetAssetValue, &P::PrjNW);
  return rows;
}

std::vector<LabelValue<CCashBalance>> currencyFigures(Zone zone) {
  using C = CCashBalance;
  const LabelValue<C> currency{Text::Currency, &C::Currency, inBold};
  const LabelValue<C> due{Text::NextDayDue, dueTomorrow, negativeInRed};
  const auto available = amountRow<C>(Text::CurrentAvailable, &C::OnHand);
  const auto ledger = amountRow<C>(Text::CashLedgerShort, &C::Ledger);
  const auto interest = amountRow<C>(Text::MonthToDateInterest, &C::MTDInterest);
  const auto inOut = amountRow<C>(Text::CashInOut, cashInOut<C>);
  if (zone.isGlobal()) return {currency, ledger, available, interest, inOut};
  return {currency, available, due, ledger, interest, inOut};
}

std::vector<const CCashBalance*> currenciesOf(const std::optional<TradingAccount>& account) {
  std::vector<const CCashBalance*> currencies;
  for (const CCashBalance& cash : theModel().balances.GetCashBalances()) {
    const bool hasAny =
        cash.Ledger != 0 || cash.LdgT1 != 0 || cash.LdgT2 != 0 || cash.OnHand != 0 || cash.MTDInterest != 0;
    if (hasAny && account && account->owns(cash)) currencies.push_back(&cash);
  }
  return currencies;
}
