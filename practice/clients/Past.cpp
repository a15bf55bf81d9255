#include "practice/clients/Past.h"

#include <algorithm>

#include "core/Format.h"
#include "practice/clients/Fees.h"
#include "practice/reference/Calendar.h"
#include "practice/reference/DataTable.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kDaysSinceSharesCameIn = 120;
constexpr int kFirstPastOrder = 87001;  // below the numbers of new orders

QDate tradingDay(QDate today, int daysAgo) {
  QDate date = today.addDays(-daysAgo);
  while (Calendar::day(u"HKG"_s, date) == Calendar::Day::Closed) date = date.addDays(-1);
  return date;
}

LedgerEntry pastEntry(const Account& account, LedgerEntry::Kind kind, const Instrument* instrument, QDate date) {
  return {.accountId = account.id,
          .accountType = account.type,
          .kind = kind,
          .exchange = instrument ? instrument->exchange : QString(),
          .symbol = instrument ? instrument->symbol : QString(),
          .currency = instrument ? instrument->currency : account.baseCurrency(),
          .tradeDate = date,
          .settlementDate = date};
}

void writeDownOrder(Ledger& ledger, const LedgerEntry& trade) {
  const QString number = QString::number(kFirstPastOrder + ledger.entries.size());
  QDateTime time(trade.tradeDate, QTime(10, 2).addSecs(int(ledger.entries.size()) * 97));
  for (const auto action : {"New"_L1, "Fill"_L1}) {
    ledger.steps.push_back({trade.accountId,
                            trade.accountType,
                            trade.exchange,
                            trade.symbol,
                            trade.isBuy,
                            number,
                            int(ledger.steps.size()) + 1,
                            action,
                            trade.price,
                            trade.quantity,
                            {},
                            Calendar::text(time)});
    time = time.addSecs(83);
  }
}

void writeDownRow(Ledger& ledger, const Account& account, const Instrument* instrument, const DataRow& row, QDate day) {
  const QString what = row.text("What");
  const double quantity = row.number("Quantity"), money = RoundToDecimals(quantity * row.number("Price"), 2);
  if (!instrument) {
    LedgerEntry& payment = ledger.entries.emplace_back(pastEntry(account, LedgerEntry::CashVoucher, nullptr, day));
    payment.description = what;
    payment.amount = what == u"Deposit" ? quantity : -quantity;
  } else if (what == u"Dividend") {
    LedgerEntry& dividend = ledger.entries.emplace_back(pastEntry(account, LedgerEntry::Dividend, instrument, day));
    dividend.description = u"Dividend %1 @ %2"_s.arg(instrument->symbol, row.text("Price"));
    dividend.amount = money;
  } else {
    const bool isBuy = what == u"Buy";
    const double fees = totalOf(feesOf(account, *instrument, isBuy, quantity, money));
    Account then = account;
    ledger.trade(then, *instrument, isBuy, quantity, toPrice(row.text("Price")), fees, day);
    writeDownOrder(ledger, ledger.entries.back());
  }
}

void writeDownSharesBroughtIn(Ledger& ledger, const Account& account, Instruments& instruments, QDate day) {
  for (const auto& [key, holding] : account.holdings) {
    const auto explains = [&](const LedgerEntry& entry) { return entry.isOf(account) && entry.isOf(key); };
    if (std::ranges::any_of(ledger.entries, explains)) continue;
    const Instrument* instrument = instruments.find(key.exchange, key.symbol);
    LedgerEntry& shares =
        ledger.entries.emplace_back(pastEntry(account, LedgerEntry::SecuritiesVoucher, instrument, day));
    shares.description = u"Stock deposit %1 %2"_s.arg(key.symbol, FormatNumberTrimmed(holding.ledger));
    shares.quantity = holding.ledger;
    shares.price = toPrice(holding.averageCost);
  }
}

}  // namespace

void writeDownPast(Ledger& ledger, Accounts& accounts, Instruments& instruments, QDate today) {
  for (const DataRow& row : DataTable::get("past").rows()) {
    writeDownRow(ledger, *accounts.find(row.text("AccountID"), row.text("AccountType")),
                 instruments.find(row.text("Exchange"), row.text("Symbol")), row,
                 tradingDay(today, int(row.number("DaysAgo"))));
  }
  for (const Account& account : accounts.all())
    writeDownSharesBroughtIn(ledger, account, instruments, tradingDay(today, kDaysSinceSharesCameIn));
  std::ranges::stable_sort(ledger.entries, {}, &LedgerEntry::tradeDate);
  std::ranges::stable_sort(ledger.steps, {}, &OrderStep::time);
}
