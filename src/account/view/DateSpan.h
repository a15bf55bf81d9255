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
enum class SpanEnd { From, To };
// The span after the user has changed one end. When it is longer than 180 days or ends before it begins, the other end
// moves to 180 days from the changed one, or to the last day allowed.
DateSpan afterChangeOf(SpanEnd changed, DateSpan span, const DateSpan& allowed);

// Profit and loss: since the server began to keep them for the zone. The first span has 180 days, and starts on the
// Monday after when that would be a weekend.
DateSpan profitDays(Zone zone, QDate today);
DateSpan firstProfitSpan(QDate today);
