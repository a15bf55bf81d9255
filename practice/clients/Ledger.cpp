#include "practice/clients/Ledger.h"

#include <QJsonArray>

#include <algorithm>

#include "core/Format.h"
#include "practice/reference/Shares.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kSettlementDays = 2;

QDate settlementOf(QDate date) {
  for (int days = 0; days < kSettlementDays;) {
    date = date.addDays(1);
    if (date.dayOfWeek() <= 5) ++days;
  }
  return date;
}

}  // namespace

void Ledger::trade(Account& account, const Instrument& instrument, bool isBuy, double quantity, Price price,
                   double fees, QDate today) {
  const double money = RoundToDecimals(quantity * toDouble(price), 2);
  const double amount = isBuy ? -money - fees : money - fees;
  account.cash[instrument.currency].ledger += amount;

  Holding& holding = account.holdings[{instrument.exchange, instrument.symbol}];
  if (isBuy) {
    holding.averageCost = (holding.ledger * holding.averageCost + money) / (holding.ledger + quantity);
    holding.ledger = exactShares(holding.ledger + quantity);
  } else {
    holding.profit += money - quantity * holding.averageCost;
    holding.ledger = exactShares(holding.ledger - quantity);
  }
  entries.push_back({.accountId = account.id,
                     .accountType = account.type,
                     .kind = LedgerEntry::Trade,
                     .exchange = instrument.exchange,
                     .symbol = instrument.symbol,
                     .currency = instrument.currency,
                     .description = u"%1 %2 %3 @ %4"_s.arg(
                         isBuy ? "Buy"_L1 : "Sell"_L1, instrument.symbol,
                         FormatNumber(quantity, quantity == std::floor(quantity) ? 0 : kShareDecimals, true),
                         FormatNumberTrimmed(toDouble(price))),
                     .isBuy = isBuy,
                     .quantity = quantity,
                     .price = price,
                     .fees = fees,
                     .amount = amount,
                     .tradeDate = today,
                     .settlementDate = settlementOf(today)});
}

void Ledger::forgetStepsBefore(const QString& time) {
  while (!steps.empty() && steps.front().time < time) steps.pop_front();
}

QJsonObject Ledger::save() const {
  QJsonArray savedEntries, savedSteps, savedOffsets;
  for (const LedgerEntry& entry : entries) {
    savedEntries.append(QJsonArray{entry.accountId, entry.accountType, int(entry.kind), entry.exchange, entry.symbol,
                                   entry.currency, entry.description, entry.isBuy, entry.quantity, entry.price,
                                   entry.fees, entry.amount, entry.tradeDate.toString(Qt::ISODate),
                                   entry.settlementDate.toString(Qt::ISODate)});
  }
  for (const OrderStep& step : steps) {
    savedSteps.append(QJsonArray{step.accountId, step.accountType, step.exchange, step.symbol, step.isBuy, step.orderNo,
                                 step.number, step.action, step.price, step.quantity, step.comment, step.time});
  }
  for (const ProfitOffset& offset : offsets) {
    savedOffsets.append(QJsonArray{offset.accountId, offset.accountType, offset.holding.exchange, offset.holding.symbol,
                                   offset.date.toString(Qt::ISODate), offset.price});
  }
  return {{"entries", savedEntries}, {"steps", savedSteps}, {"offsets", savedOffsets}};
}

void Ledger::load(const QJsonObject& saved) {
  entries.clear();
  for (const QJsonValue& value : saved["entries"].toArray()) {
    const QJsonArray entry = value.toArray();
    entries.push_back({entry[0].toString(), entry[1].toString(), LedgerEntry::Kind(entry[2].toInt()),
                       entry[3].toString(), entry[4].toString(), entry[5].toString(), entry[6].toString(),
                       entry[7].toBool(), entry[8].toDouble(), entry[9].toInteger(), entry[10].toDouble(),
                       entry[11].toDouble(), QDate::fromString(entry[12].toString(), Qt::ISODate),
                       QDate::fromString(entry[13].toString(), Qt::ISODate)});
  }
  steps.clear();
  for (const QJsonValue& value : saved["steps"].toArray()) {
    const QJsonArray step = value.toArray();
    steps.push_back({step[0].toString(), step[1].toString(), step[2].toString(), step[3].toString(), step[4].toBool(),
                     step[5].toString(), step[6].toInt(), step[7].toString(), step[8].toInteger(), step[9].toDouble(),
                     step[10].toString(), step[11].toString()});
  }
  offsets.clear();
  for (const QJsonValue& value : saved["offsets"].toArray()) {
    const QJsonArray offset = value.toArray();
    offsets.push_back({offset[0].toString(),
                       offset[1].toString(),
                       {offset[2].toString(), offset[3].toString()},
                       QDate::fromString(offset[4].toString(), Qt::ISODate),
                       offset[5].toInteger()});
  }
}
