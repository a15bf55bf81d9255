#include "account/history/CTxnHistoryView.h"

#include <QLineEdit>

#include "account/view/Columns.h"
#include "account/view/FigureStrip.h"
#include "account/view/MoneySum.h"
#include "core/XmlElement.h"
#include "model/MarketTime.h"
#include "model/ModelHost.h"
#include "platform/windows/WordFields.h"
#include "resources/Text.h"

namespace {

constexpr int kTradeDateColumn = 1;
// Requests name a type by its place in this list, from 1.
constexpr int kTransactionTypes[] = {Text::TransactionTrade, Text::TransactionCashVoucher,
                                     Text::TransactionInstrumentVoucher, Text::TransactionOthers};

std::vector<ColumnSpec<CTxnHistory>> transactionColumns() {
  using T = CTxnHistory;
  using C = Columns<T>;
  return C::numbered({
      C::text(Text::TransactionType, 120, &T::GetTransactionTypeText),
      C::time(Text::TradeDate, 90, &T::TradeDate),
      C::text(Text::TransactionDescription, 300, &T::Description),
      C::time(Text::SettlementDate, 110, &T::SettlementDate),
      C::onPaper(C::number(Text::TransactionAmount, 134, &T::NetAmount, 2)),
      C::text(Text::Currency, 70, &T::Currency),
  });
}

}  // namespace

CTxnHistoryView::CTxnHistoryView(Zone zone)
    : HistoryView(zone, {840, 440}, Text::TransactionHistoryTitle, transactionColumns()),
      exchange_(new ZoneExchangeBox(zone, ZoneExchangeBox::All)),
      type_(new QComboBox),
      days_([zone] {
        const QDate today = tradingDayOf(zone);
        return SpanChoice{firstTransactionSpan(today), transactionDays(today)};
      }),
      description_(new QLineEdit) {
  type_->addItems(QStringList(std::size(kTransactionTypes) + 1));  // the first stays empty, and is for all
  texts.add([this] {
    for (int i = 1; i < type_->count(); ++i) type_->setItemText(i, textOf(kTransactionTypes[i - 1]));
  });
  type_->setFixedWidth(140);
  description_->setFixedWidth(240);
  platform::takeWords(*description_);
  addField(Text::Exchange, exchange_);
  addField(Text::TransactionType, type_);
  addField(Text::FromDate, days_.from);
  addField(Text::ToDate, days_.to);
  addField(Text::TransactionDescription, description_);
  addRefreshButton();
  addExportButton(QStringLiteral("Transaction History.csv"));
  if (zone.isHongKong()) addTotal();
  addList(list_);
  list_->sortBy(kTradeDateColumn, Qt::DescendingOrder);
  setFocusProxy(exchange_);
  for (const auto& [edit, end] : {std::pair(days_.from, SpanEnd::From), {days_.to, SpanEnd::To}}) {
    connect(edit, &QDateEdit::editingFinished, this, [this, end] { keepSpanShort(end); });
    // While a date is being typed, the other one stays: before the last digit, they may be far apart.
    connect(edit, &QDateEdit::dateChanged, this, [this, edit, end] {
      if (!edit->hasFocus()) keepSpanShort(end);
    });
  }
}

void CTxnHistoryView::addTotal() {
  auto* figures = new FigureStrip;
  total_ = figures->add(texts, Text::TotalTransactionAmount);
  addPart(figures);
}

void CTxnHistoryView::keepSpanShort(SpanEnd changed) {
  days_.setSpan(afterChangeOf(changed, days_.span(), transactionDays(tradingDayOf(zone_))));
}

QString CTxnHistoryView::request(const TradingAccount& account) const {
  return XmlElement("TRANSACTIONHISTORY_LIST")
      .attr("AccountID", account.id)
      .attr("AccountType", account.type)
      .attr("Exchange", exchange_->currentText())
      .attr("TransactionType", type_->currentIndex() > 0 ? QString::number(type_->currentIndex()) : QString())
      .attr("FromDate", requestDate(days_.span().from))
      .attr("ToDate", requestDate(days_.span().to))
      .attr("Description", description_->text())
      .text();
}

void CTxnHistoryView::clearAnswer() {
  HistoryView::clearAnswer();
  if (total_) total_->setUnknown();
}

void CTxnHistoryView::showAnswer(const CApiReplyData& reply) {
  std::vector<RowOf<CTxnHistory>> rows = ownRowsOf(reply);
  std::ranges::reverse(rows);
  MoneySum sum;
  for (const auto& row : rows) sum.addInBaseCurrency(row->NetAmount, row->Currency, row->AccountType);
  if (total_) total_->setTotal(sum.total(), zone_.currency());
  list_->showRows({});  // so that the old rows are not sorted first
  list_->sortBy(kTradeDateColumn, Qt::DescendingOrder);
  list_->showRows(std::move(rows));
}
