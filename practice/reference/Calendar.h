// The day of each zone. It follows the clocks of Hong Kong, until someone ends it by hand.
#pragma once

#include <QDateTime>

#include <map>

class Calendar {
 public:
  // Without a zone: Hong Kong's.
  QDateTime now() const;
  QDate tradeDate(const QString& zone = QStringLiteral("ZoneA")) const;
  QDate nextTradeDate(const QString& zone = QStringLiteral("ZoneA")) const;
  // From now on it is the same time of the next trading day there.
  void endDay(const QString& zone);
  void goTo(const QString& zone, QDate date);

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
  std::map<QString, int> daysAhead_;  // of each zone
};
