// The market's day. It follows the clocks of Hong Kong, until someone ends the day by hand.
#pragma once

#include <QDateTime>

class Calendar {
 public:
  QDateTime now() const;
  QDate tradeDate() const { return now().date(); }
  QDate nextTradeDate() const;
  // From now on it is the same time of the next trading day.
  void endDay();
  void goTo(QDate date);

  // By `data/holidays.tsv`: those that fall on the same date each year.
  enum class Day { Usual, Half, Closed };
  static Day day(const QString& exchange, QDate date);

  // In the United States. Before and after the regular hours, only orders for all sessions trade.
  enum class UsSession { Pre, Regular, Post };
  UsSession usSession = UsSession::Regular;
  // As a quote is marked: "PRE", "POS" or nothing.
  const char* usSessionTag() const;

  // As clients read dates and times: fourteen and eight digits.
  static QString text(const QDateTime& time) { return time.toString(QStringLiteral("yyyyMMddhhmmss")); }
  static QString text(QDate date) { return date.toString(QStringLiteral("yyyyMMdd")); }
  QString nowText() const { return text(now()); }

 private:
  int daysAhead_ = 0;
};
