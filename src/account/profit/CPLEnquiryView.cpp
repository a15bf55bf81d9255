#include "account/profit/CPLEnquiryView.h"

#include "account/profit/ProfitRequests.h"
#include "account/view/Columns.h"
#include "account/view/FigureStrip.h"
#include "account/view/MoneySum.h"
#include "model/ModelChanges.h"
#include "model/records/RecordText.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

const CSymbol* instrumentOf(const CPLSummary& summary) {
  return theModel().symbols.GetSymbol(summary.Symbol, summary.Exchange);
}

// The server gives the English and the Traditional name; the Simplified one is that of the instrument.
QString nameInUsersLanguage(const CPLSummary& summary) {
  const QString traditional = summary.NameEx.trimmed();
  const CSymbol* instrument = instrumentOf(summary);
  const QString simplified = instrument ? instrument->Name2.trimmed() : QString();
  return localText(theApp().GetLanguage(), summary.Name, traditional, simplified.isEmpty() ? traditional : simplified)
      .trimmed();
}

std::vector<ColumnSpec<CPLSummary>> profitSummaryColumns() {
  using S = CPLSummary;
  using C = Columns<S>;
  return C::numbered({
      C::text(Text::Exchange, 72, &S::Exchange),
      C::text(Text::Symbol, 70, &S::Symbol),
      C::text(Text::SymbolName, 250, nameInUsersLanguage),
      C::quantity(Text::TotalBuyShare, 120, &S::BuyQty),
      C::quantity(Text::TotalSellShare, 120, &S::SellQty),
      C::inCurrency(&S::Currency, C::gain(Text::TotalPl, 120, &S::PL)),
      C::inCurrency(&S::Currency, C::number(Text::TotalCashDividend, 134, &S::Dividend, 2)),
  });
}

}  // namespace

CPLEnquiryView::CPLEnquiryView(Zone zone)
    : ProfitView(zone, {902, 380}, Text::PLEnquiryTitle), list_(new AnswerList<CPLSummary>(profitSummaryColumns())) {
  addDayFields();
  addRefreshButton();
  auto* figures = new FigureStrip;
  total_ = figures->add(texts, Text::TotalPl);
  addPart(figures);
  addList(list_);
  setFocusProxy(exchange_);
  connect(list_, &GridView::cellDoubleClicked, this, [this](int row) { openDetail(row); });
}

QString CPLEnquiryView::request(const TradingAccount& account) const {
  return BuildPLListRequest(account, exchange_->currentText(), days_.span());
}

void CPLEnquiryView::showAnswer(const CApiReplyData& reply) {
  std::vector<RowOf<CPLSummary>> rows = rowsOf<CPLSummary>(reply);
  MoneySum sum;
  for (const auto& row : rows) {
    sum.addInBaseCurrency(row->PL, row->Currency, row->AccountType);
    if (!row->Symbol.isEmpty() && !instrumentOf(*row))  // for its name: what was sold may not be loaded
      theModel().symbols.RequestSymbol(row->Symbol, row->Exchange);
  }
  total_->setTotal(sum.total(), zone_.currency());
  list_->showRows(std::move(rows));
}

void CPLEnquiryView::clearAnswer() {
  total_->setUnknown();
  list_->showRows({});
}

void CPLEnquiryView::OnModelChanged(const ModelChanges& changes) {
  ProfitView::OnModelChanged(changes);
  if (!changes.instruments.empty()) list_->viewport()->update();  // names are read as they are painted
}

void CPLEnquiryView::openDetail(int row) {
  if (const CPLSummary* summary = list_->record(row))
    theApp().OpenPLDetail(summary->Exchange, summary->Symbol, days_.span().from, days_.span().to);
}
