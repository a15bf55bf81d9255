#include "account/holdings/HoldingColumns.h"

#include "account/view/Columns.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

using Held = CInstrumentBalance;
using HeldColumn = Columns<Held>;

const CSymbol* symbolOf(const Held& holding) { return theModel().symbols.GetSymbol(holding.Symbol, holding.Exchange); }

QString nameOrNothing(const Held& holding) {
  const CSymbol* symbol = symbolOf(holding);
  return symbol ? symbol->GetName() : QString();
}

QString nameOrCode(const Held& holding) {
  const CSymbol* symbol = symbolOf(holding);
  return symbol ? symbol->GetName() : holding.Symbol;
}

HeldColumn::Spec sellColumn() {
  return {.title = QStringLiteral(".."),
          .width = 28,
          .align = Qt::AlignHCenter,
          .trait = CGridColumnButtonTrail{},
          .tip = Text::FillInSaleTip};
}

void paintMarker(ChangeMarker marker, CellLook& cell) {
  static constexpr struct {
    ChangeMarker marker;
    look::Icon icon;
    QColor ink;
  } looks[] = {{ChangeMarker::Gain, look::Icon::Up, look::kUp},
               {ChangeMarker::LargeGain, look::Icon::Rising, look::kMore},
               {ChangeMarker::Loss, look::Icon::Down, look::kLess},
               {ChangeMarker::LargeLoss, look::Icon::Falling, look::kDown}};
  for (const auto& row : looks) {
    if (row.marker != marker) continue;
    cell.icon = row.icon;
    cell.iconInk = row.ink;
    cell.ground = look::kPaper;
  }
}

}  // namespace

HoldingColumns hongKongHoldingColumns(std::function<int(const Held&)> rowOf, ChangeLevels levels) {
  using C = HeldColumn;
  const auto shown = [rowOf](double HoldingFigures::*figure) {
    return [=](const Held& holding) { return hongKongFigures(holding, rowOf(holding)).*figure; };
  };
  C::Spec price = C::number(Text::RefPrice, 76, shown(&HoldingFigures::price), 3);
  price.text = [rowOf, number = price.text](const Held& holding) {
    return hongKongFigures(holding, rowOf(holding)).isMarkedDelayed ? number(holding) + u'*' : number(holding);
  };
  const auto marker = [levels](const Held& holding, CellLook& cell) { paintMarker(levels.markerOf(holding), cell); };
  // Only the first rows show real-time figures, but all are sorted by them: a row that moves shows another figure.
  return C::numbered({
      sellColumn(),
      C::text(Text::Symbol, 70, &Held::Symbol),
      C::text(Text::SymbolName, 130, nameOrNothing),
      C::quantity(Text::Ledger, 76, &Held::Ledger),
      C::quantity(Text::SellLedger, 80, &Held::MaxSellLedger),
      C::sortedBy(&Held::RTPx, price),
      C::sortedBy(&Held::RTCCYMV, C::number(Text::MarketValue, 96, shown(&HoldingFigures::marketValue), 2)),
      C::quantity(Text::OnHand, 76, &Held::OnHand),
      C::onPaper(C::quantity(Text::Remaining, 80, &Held::Executed)),
      C::sortedBy(&Held::PL_Realtime,
                  C::inCurrency(&Held::Currency, C::gain(Text::ProfitLoss, 96, shown(&HoldingFigures::profit)))),
      C::inCurrency(&Held::Currency, C::number(Text::HoldingCashDividend, 76, &Held::Dividend, 2)),
      C::text(Text::Currency, 66, &Held::Currency),
      C::sortedBy(priceChange, {.title = Text::RankChange, .width = 60, .align = Qt::AlignHCenter, .trait = marker}),
  });
}

HoldingColumns globalHoldingColumns() {
  using C = HeldColumn;
  const auto shown = [](double HoldingFigures::*figure) {
    return [=](const Held& holding) { return globalFigures(holding, theApp().USQuoteDelay).*figure; };
  };
  return C::numbered({
      sellColumn(),
      C::text(Text::Exchange, 82, &Held::Exchange),
      C::text(Text::Symbol, 70, &Held::Symbol),
      C::text(Text::SymbolName, 130, nameOrCode),
      C::quantity(Text::Ledger, 76, &Held::Ledger),
      C::number(Text::MarketPrice, 88, shown(&HoldingFigures::price), 4),
      C::number(Text::MarketValue, 96, shown(&HoldingFigures::marketValue), 2),
      C::quantity(Text::OnHand, 76, &Held::OnHand),
      C::number(Text::AvgBuyPx, 84, &Held::AvgCost, 4),
      C::gain(Text::ProfitLoss, 96, shown(&HoldingFigures::profit)),
      C::number(Text::HoldingCashDividend, 76, shown(&HoldingFigures::dividend), 2),
      C::text(Text::Currency, 66, &Held::Currency),
  });
}
