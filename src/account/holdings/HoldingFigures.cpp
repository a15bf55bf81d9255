#include "account/holdings/HoldingFigures.h"

#include <cmath>

#include "account/view/MoneySum.h"
#include "core/Format.h"
#include "core/Numbers.h"
#include "model/records/RecordLookup.h"
#include "model/storages/CMainStorage.h"

namespace {

constexpr int kRealTimeRows = 20;

bool evaluatesProfit(const CInstrumentBalance& holding) {
  const CExchange* exchange = lookUpExchange(holding.Exchange);
  return !exchange || exchange->EvaluatePnL;
}

}  // namespace

bool isListed(const CInstrumentBalance& holding, Zone zone) {
  return holding.Ledger != 0 || holding.OnHand != 0 || (zone.isHongKong() && holding.Executed != 0);
}

HoldingFigures hongKongFigures(const CInstrumentBalance& holding, int row) {
  if (row < kRealTimeRows)
    return {holding.RTPx, holding.RTCCYMV, holding.RTCCYMV, holding.PL_Realtime, holding.Dividend};
  return {holding.DlyPx, holding.DlyCCYMV, holding.DlyCCYMV, holding.PL_Delay, holding.Dividend, true};
}

HoldingFigures globalFigures(const CInstrumentBalance& holding, bool quotesAreDelayed) {
  HoldingFigures figures{holding.RTPx, holding.RTMktVal, holding.RTCCYMV, holding.PL_Realtime, holding.Dividend};
  if (quotesAreDelayed) figures = {holding.CurPx, holding.CurMktVal, holding.CurCCYMV, holding.PL, holding.Dividend};
  if (!evaluatesProfit(holding)) figures.profit = figures.dividend = 0;
  return figures;
}

HoldingTotals totalsOf(const std::vector<const CInstrumentBalance*>& rows, Zone zone, bool quotesAreDelayed) {
  MoneySum marketValue, profit;
  for (size_t row = 0; row < rows.size(); ++row) {
    const CInstrumentBalance& holding = *rows[row];
    const HoldingFigures shown =
        zone.isGlobal() ? globalFigures(holding, quotesAreDelayed) : hongKongFigures(holding, int(row));
    marketValue.add(shown.accountValue);
    profit.addInBaseCurrency(shown.profit, holding.Currency, holding.AccountType);
  }
  return {marketValue.total(), profit.total()};
}

double priceChange(const CInstrumentBalance& holding) {
  if (holding.ClosingPrice == 0 || holding.CurPx == 0) return 0;
  return (holding.CurPx - holding.ClosingPrice) / holding.ClosingPrice * 100;
}

ChangeLevels ChangeLevels::ofServer() {
  ChangeLevels levels;
  const auto read = [](const char* name, int& level) {
    const QString value = theModel().system.GetSystemSettingValue(QLatin1String(name)).trimmed();
    if (!value.isEmpty()) level = leadingInt(value);
  };
  read("MarketPriceGainLv1", levels.gain1);
  read("MarketPriceGainLv2", levels.gain2);
  read("MarketPriceLossLv1", levels.loss1);
  read("MarketPriceLossLv2", levels.loss2);
  return levels;
}

ChangeMarker ChangeLevels::markerOf(const CInstrumentBalance& holding) const {
  using enum ChangeMarker;
  // A half is rounded up, also where the division has made 5.5 into 5.4999999999.
  const double change = std::floor(RoundToDecimals(priceChange(holding), 6) + 0.5);
  if (change > 0) return change >= gain2 ? LargeGain : change > gain1 ? Gain : None;
  if (change < 0) return -change >= loss2 ? LargeLoss : -change > loss1 ? Loss : None;
  return None;
}
