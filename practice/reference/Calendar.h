// The trading day of each zone. It follows the clocks of the zone's exchanges, unless it is ended by hand.
#pragma once

#include <QDateTime>

#include <map>

class Calendar {
 public:
  // Without a zone: Hong Kong's.
  QDateTime now() const;
  QDate tradeDate(const QString& zone = QStringLiteral("ZoneA")) const;
  QDate nextTradeDate(const QString& zone = QStringLiteral("ZoneA")) const;
  // Moves the zone's clock to the same time of its next trading day.
  void endDay(const QString& zone);
  void goTo(const QString& zone, QDate date);

  // The holidays of `data/holidays.tsv`, which have the same date each year.
  enum class Day { Usual, Half, Closed };
  static Day day(const QString& exchange, QDate date);

  // The session in the United States. Outside regular hours, only orders for all sessions trade.
  enum class UsSession { Pre, Regular, Post };
  UsSession usSession = UsSession::Regular;
  // The mark in a quote: "PRE", "POS" or empty.
  const char* usSessionTag() const;

  // Dates and times in the form that clients read: fourteen and eight digits.
  static QString text(const QDateTime& time) { return time.toString(QStringLiteral("yyyyMMddhhmmss")); }
  static QString text(QDate date) { return date.toString(QStringLiteral("yyyyMMdd")); }
  QString nowText() const { return text(now()); }

 private:
  std::map<QString, int> daysAhead_;  // of each zone
};
