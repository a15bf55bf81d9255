#include "account/view/DateSpan.h"

namespace {

constexpr int kSpanDays = 180;
constexpr int kDaysOfTransactions = 1095;

}  // namespace

QString requestDate(QDate date) { return date.toString(u"yyyyMMdd"); }

DateSpan transactionDays(QDate today) { return {today.addDays(-kDaysOfTransactions), today}; }

DateSpan firstTransactionSpan(QDate today) { return {today.addDays(-kSpanDays), today}; }

DateSpan afterChangeOf(SpanEnd changed, DateSpan span, const DateSpan& allowed) {
  if (const qint64 days = span.from.daysTo(span.to); days >= 0 && days <= kSpanDays) return span;
  if (changed == SpanEnd::From) return {span.from, std::min(span.from.addDays(kSpanDays), allowed.to)};
  return {std::max(span.to.addDays(-kSpanDays), allowed.from), span.to};
}

DateSpan profitDays(Zone zone, QDate today) { return {QDate(zone.pick(2015, 2017), 1, 1), today}; }

DateSpan firstProfitSpan(QDate today) {
  QDate from = today.addDays(-kSpanDays);
  while (from.dayOfWeek() >= Qt::Saturday) from = from.addDays(1);
  return {from, today};
}
