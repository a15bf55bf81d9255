#include "account/balances/CAssetAllocationView.h"

#include "controls/chart/CPieChartWnd.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/app/MissingData.h"

namespace {

enum Asset { CashAsset, Stocks, Cbbcs, Warrants, Bonds, AssetCount };
constexpr struct {
  int name;
  QRgb colour;
} kSlices[AssetCount] = {{Text::LedgerBalance, 0xFF0000FF},
                         {Text::Stock, 0xFFD2691E},
                         {Text::Cbbc, 0xFF8A2BE2},
                         {Text::Warrant, 0xFFA52A2A},
                         {Text::AssetOthers, 0xFF808000}};

Asset assetOf(const CSymbol& symbol) {
  const QString& type = symbol.InstrumentType;
  return type == u"CBBC" ? Cbbcs : type == u"WRNT" ? Warrants : type == u"BOND" ? Bonds : Stocks;
}

std::array<double, AssetCount> assetsOf(const TradingAccount& account, const CMainStorage& model) {
  std::array<double, AssetCount> values{};
  if (const CPortfolio* portfolio = model.balances.GetPortfolio(account.id, account.type))
    values[CashAsset] = portfolio->Ledger;
  for (const CInstrumentBalance& holding : model.balances.GetInstrumentBalances()) {
    if (!account.owns(holding) || holding.Ledger == 0) continue;
    if (const CSymbol* symbol = model.symbols.GetSymbol(holding.Symbol, holding.Exchange))
      values[assetOf(*symbol)] += holding.CurCCYMV;
  }
  return values;
}

}  // namespace

CAssetAllocationView::CAssetAllocationView() : BalanceView(Zone::HongKong, {600, 280}), chart_(new CPieChartWnd) {
  captionIcon = look::Icon::Allocation;
  captionButtons = {};
  texts.title(this, Text::AssetAllocationTitle);
  chart_->setTilt(30);
  addPart(chart_, 1);
}

void CAssetAllocationView::FillGrid() {
  chart_->RemoveAllSlices();
  chart_->setCaption(textOf(Text::NetAssetValue));
  chart_->SetTitle(textOf(Text::Total));
  if (!account_) return;
  // While one of the lists is missing, the slices of the other would pass for all assets.
  for (const char* list : {"CASH_PORTFOLIO", "INSTRUMENTBALANCE_LISTSEARCH"})
    if (const QString why = theApp().logon().missingData().whyIncomplete(list, account_->id, account_->type);
        !why.isEmpty())
      return chart_->setCaption(why);
  const auto values = assetsOf(*account_, theModel());
  for (size_t i = 0; i < values.size(); ++i) {
    const QString& name = textOf(kSlices[i].name);
    chart_->AddSlice(name, name, QColor::fromRgba(kSlices[i].colour), values[i]);
  }
}
