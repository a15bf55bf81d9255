// How long an order stands: today, or until a date within half a year.
#pragma once

#include <QComboBox>
#include <QLabel>

#include "controls/edit/DateEdits.h"

class FormTexts;
struct OrderDraft;

// The days until which an order may stand: from the exchange's own day, which is proposed, to half a year later.
DayChoice orderDays(const QString& exchange);

class TimeInForceFields : public QObject {
 public:
  TimeInForceFields(FormTexts& texts, QWidget* parent, std::function<QString()> exchange);

  QLabel* label;
  QComboBox* choice;
  QLabel* dateLabel;
  DateEdit* date;

  void reset();                        // to today
  void setGoodTill(const QDate& day);  // unless the order can't stand until then
  void allow(bool on);                 // false for an order that stands for today only
  void readInto(OrderDraft& order) const;

 private:
  void OnTimeInForceChanged();

  const std::function<QString()> exchange_;
};
