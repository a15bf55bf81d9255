#include "account/holdings/CInstrumentBalanceView.h"

#include <QCheckBox>

#include "account/holdings/HoldingActions.h"
#include "account/holdings/HoldingColumns.h"
#include "account/profit/ProfitHelp.h"
#include "account/view/FigureStrip.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"
#include "shell/app/MissingData.h"

namespace {

constexpr char kListRequest[] = "INSTRUMENTBALANCE_LISTSEARCH";

}  // namespace

CInstrumentBalanceBase::CInstrumentBalanceBase(Zone zone, QSize size)
    : BalanceView(zone, size),
      list_(new CGridInstrumentBalance),
      figures_(new FigureStrip),
      marketValue_(figures_->add(texts, Text::MarketValueTitle)),
      profit_(figures_->add(texts, Text::TotalPl)) {
  captionIcon = look::Icon::Holdings;
  texts.title(this, Text::InstrumentBalanceTitle);
  grid = list_;
  if (account_) {
    oldColumnSection = account_->id + QLatin1String(zone.pick("-Instrument Balance", "-Instrument Balance Global"));
    explainWhileEmpty(*list_, kListRequest, account_->id, account_->type);
  }

  addButton(Text::RefreshButton, look::Icon::Refresh, [this] {
    if (!account_) return;
    CBalanceStorage& balances = theModel().balances;
    balances.RequestInstrumentBalances(account_->id, account_->type);
    // Brings the buying power for this window, and the market value for the cash summary, which must agree with the one
    // here.
    balances.RequestPortfolio(account_->id, account_->type);
  });
  addButton(Text::PLEnquiryButton, {}, [this] {
    if (account_) showProfitOf(list_->selectedRecords(), zone_);
  });
  addPart(figures_);
  addList(list_);
  setFocusProxy(list_);

  for (const auto changed : {&GridView::sorted, &GridView::completed})
    connect(list_, changed, this, [this] { showTotals(); });
  connect(list_, &GridView::cellDoubleClicked, this, [this](int row) { sell(row); });
  connect(list_, &GridView::cellClicked, this, [this](int row, int column) {
    if (column == kSellColumn) sell(row);
  });
}

void CInstrumentBalanceBase::OnInitialUpdate() {
  list_->sortBy(kFirstSortColumn, Qt::AscendingOrder);
  BalanceView::OnInitialUpdate();
}

bool CInstrumentBalanceBase::hasRowFor(const CInstrumentBalance& holding) const {
  return account_ && account_->owns(holding) && isListed(holding, zone_);
}

void CInstrumentBalanceBase::FillGrid() {
  std::vector<const CInstrumentBalance*> holdings;
  for (const CInstrumentBalance& holding : theModel().balances.GetInstrumentBalances())
    if (hasRowFor(holding)) holdings.push_back(&holding);
  list_->setRecords(holdings);
  showTotals();
}

// Without rows, the totals are 0.00 only once the server has sent the holdings.
bool CInstrumentBalanceBase::areTotalsKnown(bool isNothingHeld) const {
  if (!isNothingHeld) return list_->whyIncomplete().isEmpty();
  const MissingData& missing = theApp().logon().missingData();
  return account_ && missing.whyIncomplete(kListRequest, account_->id, account_->type).isEmpty();
}

void CInstrumentBalanceBase::showTotals() {
  std::vector<const CInstrumentBalance*> rows;
  for (int row = 0, count = list_->model()->rowCount(); row < count; ++row)
    if (const CInstrumentBalance* holding = list_->record(row)) rows.push_back(holding);
  if (!areTotalsKnown(rows.empty())) {
    for (Figure* total : {marketValue_, profit_}) total->setUnknown();
    return;
  }
  const HoldingTotals totals = totalsOf(rows, zone_, theApp().USQuoteDelay);
  marketValue_->setTotal(totals.marketValue, zone_.currency());
  profit_->setTotal(totals.profit, zone_.currency());
}

void CInstrumentBalanceBase::sell(int row) {
  if (const CInstrumentBalance* holding = list_->record(row)) sellHolding(*holding, zone_, list_->choice().isCertain());
}

CInstrumentBalanceView::CInstrumentBalanceView()
    : CInstrumentBalanceBase(Zone::HongKong, {1026, 340}),
      onlyRemaining_(texts.caption(new QCheckBox, Text::ShowNonZeroRemaining)),
      buyingPower_(figures_->add(texts, Text::BuyingPower)),
      ledger_(figures_->add(texts, Text::CashLedgerShort)) {
  captionButtons.help = true;
  addToBar(onlyRemaining_);
  const auto rowOf = [this](const CInstrumentBalance& holding) { return list_->rowOf(holding); };
  list_->setColumns(hongKongHoldingColumns(rowOf, ChangeLevels::ofServer()));
  connect(onlyRemaining_, &QCheckBox::toggled, this, [this] { FillGrid(); });
  connect(list_, &GridView::menuRequested, this, [this](int row, int, const QPoint& at) {
    if (const CInstrumentBalance* holding = list_->record(row)) showHoldingMenu(*holding, *list_, at);
  });
}

void CInstrumentBalanceView::ShowHelp() { ShowPLHelp(); }

bool CInstrumentBalanceView::hasRowFor(const CInstrumentBalance& holding) const {
  return CInstrumentBalanceBase::hasRowFor(holding) && (!onlyRemaining_->isChecked() || holding.Executed != 0);
}

void CInstrumentBalanceView::FillGrid() {
  CInstrumentBalanceBase::FillGrid();
  const CBalanceStorage& balances = theModel().balances;
  if (const CPortfolio* portfolio = account_ ? balances.GetPortfolio(account_->id, account_->type) : nullptr) {
    buyingPower_->setAmount(portfolio->ClientBP);
    ledger_->setAmount(portfolio->Ledger);
  } else {
    for (Figure* figure : {buyingPower_, ledger_}) figure->setUnknown();
  }
}

CInstrumentBalanceGlobalView::CInstrumentBalanceGlobalView() : CInstrumentBalanceBase(Zone::Global, {984, 280}) {
  list_->setColumns(globalHoldingColumns());
}
