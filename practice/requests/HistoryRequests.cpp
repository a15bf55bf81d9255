// What has happened to an account's orders and to its money.
#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"
#include "practice/web/Reader.h"

using namespace Qt::StringLiterals;

namespace {

// An empty text in a request matches everything.
bool isWished(const QString& wish, const QString& value) { return wish.isEmpty() || wish == value; }

// The steps for all types of the account, in both zones. They are named in the language that the client has chosen for
// notices.
QString listOrderSteps(Request& request) {
  const QString id = request.text("AccountID"), orderNo = request.text("OrderNo");
  const std::vector<Account*>& own = request.session.accounts();
  const auto account = std::ranges::find(own, id, &Account::id);
  if (account == own.end()) return request.refused("50101");
  const Reader reader = Reader::of((*account)->language);
  const QString from = request.text("DateFrom"), to = request.text("DateTo");
  QStringList rows;
  QHash<QString, int> stepsOfOrder;
  for (const OrderStep& step : request.market.ledger.steps) {
    if (step.accountId != id || !isWished(orderNo, step.orderNo)) continue;
    const int place = ++stepsOfOrder[step.orderNo];
    if (const QString day = step.time.left(8); day < from || day > to) continue;
    const DataRow& words = *DataTable::get("order-steps").find("Action", step.action);
    rows << XmlElement("ROW")
                .attr("AccountID", id)
                .attr("AccountType", step.accountType)
                .attr("Symbol", step.symbol)
                .attr("Exchange", step.exchange)
                .attr("Side", step.isBuy ? "B" : "S")
                .attr("OrderNo", step.orderNo)
                .attr("SeqNo", place)
                .attr("Action", reader.text(step.action, words.text("Action1"), words.text("Action2")))
                .attr("Comment", step.comment)
                .attr("Price", toText(step.price))
                .attr("Qty", fixedText(step.quantity, 5))
                .attr("ActionDateTime", step.time)
                .text();
  }
  return request.rows(rows);
}

QString listTransactions(Request& request) {
  const Account* account = request.account();
  if (!account) return request.refused("50101");
  const QString mainExchange = account->isGlobal ? u"USEX"_s : u"HKG"_s;  // for entries without an exchange
  const QDate from = request.date("FromDate"), to = request.date("ToDate");
  const QString words = request.text("Description");
  QStringList rows;
  for (const LedgerEntry& entry : request.market.ledger.entries) {
    if (!entry.isOf(*account) || entry.tradeDate < from || entry.tradeDate > to) continue;
    const QString exchange = entry.exchange.isEmpty() ? mainExchange : entry.exchange;
    const QString type = QString::number(entry.kind);
    if (!isWished(request.text("Exchange"), exchange) || !isWished(request.text("TransactionType"), type) ||
        !entry.description.contains(words, Qt::CaseInsensitive)) {
      continue;
    }
    rows << XmlElement("ROW")
                .attr("AccountID", account->id)
                .attr("AccountType", account->type)
                .attr("Exchange", exchange)
                .attr("TransactionType", type)
                .attr("Currency", entry.currency)
                .attr("Description", entry.description)
                .attr("Status", "1")
                .attr("NetAmount", fixedText(entry.amount, 2))
                .attr("TradeDate", Calendar::text(entry.tradeDate))
                .attr("SettlementDate", Calendar::text(entry.settlementDate))
                .text();
  }
  return request.rows(rows);
}

constexpr RequestRow kHistoryRows[] = {
    {"ORDERS_HISTORY_EXPORT", listOrderSteps},
    {"TRANSACTIONHISTORY_LIST", listTransactions},
};

}  // namespace

std::span<const RequestRow> historyRequests() { return kHistoryRows; }
