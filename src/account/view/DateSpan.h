// The days that a history or a profit is asked for.
#pragma once

#include <QDate>

#include "model/Zone.h"

struct DateSpan {
  QDate from, to;
  friend bool operator==(const DateSpan&, const DateSpan&) = default;
};

// As requests write a date: "20261228".
QString requestDate(QDate date);

// Transactions: up to 180 days at a time, out of the last three years.
DateSpan transactionDays(QDate today);
DateSpan firstTransactionSpan(QDate today);
// When the user has made the span too long or turned it round, the other end moves to 180 days from theirs.
enum class SpanEnd { From, To };
DateSpan afterChangeOf(SpanEnd changed, DateSpan span, const DateSpan& allowed);

// Profit and loss: since the server began to keep them for the zone. The first span has 180 days, and starts on the
// Monday after when that would be a weekend.
DateSpan profitDays(Zone zone, QDate today);
DateSpan firstProfitSpan(QDate today);
