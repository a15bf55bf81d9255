#include "practice/clients/Profit.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kLessThanAnyShare = 1e-7;

ProfitLine lineOfEntry(const LedgerEntry& entry) {
  using L = ProfitLine;
  if (entry.kind == LedgerEntry::Dividend)
    return {.type = L::Dividend, .date = entry.tradeDate, .dividend = entry.amount};
  return {.type = entry.kind != LedgerEntry::Trade ? L::SharesIn
                  : entry.isBuy                    ? L::Buy
                                                   : L::Sell,
          .date = entry.tradeDate,
          .bought = entry.isBuy ? entry.quantity : 0,
          .sold = entry.isBuy ? 0 : entry.quantity,
          .price = toDouble(entry.price),
          .fees = entry.fees};
}

// The events of a holding, by day. An offset comes last on its day.
std::vector<ProfitLine> happenings(const Ledger& ledger, const Account& account, const HoldingKey& key) {
  std::vector<ProfitLine> lines;
  for (const LedgerEntry& entry : ledger.entries)
    if (entry.isOf(account) && entry.isOf(key)) lines.push_back(lineOfEntry(entry));
  for (const ProfitOffset& offset : ledger.offsets) {
    if (offset.accountId == account.id && offset.accountType == account.type && offset.holding == key)
      lines.push_back({.type = ProfitLine::Offset, .date = offset.date, .price = toDouble(offset.price)});
  }
  std::ranges::stable_sort(lines, {}, &ProfitLine::date);
  return lines;
}

ProfitLine carriedOn(const ProfitLine& before, ProfitLine line) {
  line.quantity = before.quantity + line.bought - line.sold;
  if (std::abs(line.quantity) < kLessThanAnyShare) line.quantity = 0;
  line.averageCost = before.averageCost;
  if (line.type == ProfitLine::Offset) {
    line.averageCost = line.price;
    line.compensation = (before.averageCost - line.price) * line.quantity;
  } else if (line.type == ProfitLine::End) {
    line.gain = (line.price - line.averageCost) * line.quantity;
  } else if (line.bought > 0 && line.quantity > 0) {
    line.averageCost = (before.quantity * before.averageCost + line.bought * line.price) / line.quantity;
  } else {
    line.gain = (line.price - line.averageCost) * line.sold;
  }
  line.total = before.total + line.gain;
  return line;
}

}  // namespace

std::vector<ProfitLine> profitLines(const Ledger& ledger, const Account& account, const Instrument& instrument,
                                    const ProfitQuestion& question) {
  std::vector<ProfitLine> lines{{.type = ProfitLine::Start, .date = question.from}};
  for (const ProfitLine& happened : happenings(ledger, account, {instrument.exchange, instrument.symbol})) {
    if (happened.date > question.to) break;
    const ProfitLine line = carriedOn(lines.back(), happened);
    if (line.date < question.from) {
      lines.front().quantity = line.quantity;
      lines.front().averageCost = line.averageCost;
      continue;
    }
    const bool startsAgain = lines.size() > 1 && lines.back().quantity == 0 && line.bought > 0;
    if (question.startsAnewWhenSoldOut && startsAgain) lines.push_back({.type = ProfitLine::Reset, .date = line.date});
    lines.push_back(carriedOn(lines.back(), happened));
  }
  if (lines.size() == 1 && lines.front().quantity == 0) return {};
  // The last line uses the present price, since the market keeps no prices of other days.
  const ProfitLine end{.type = ProfitLine::End, .date = question.to, .price = toDouble(instrument.quote.last)};
  lines.push_back(carriedOn(lines.back(), end));
  return lines;
}
