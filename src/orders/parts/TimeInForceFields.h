// How long an order stands: today, or until a date within half a year.
#pragma once

#include <QComboBox>
#include <QLabel>

#include "controls/edit/DateEdits.h"

class FormTexts;
struct OrderDraft;

// From the exchange's own day, which is proposed, up to half a year on.
DayChoice orderDays(const QString& exchange);

class TimeInForceFields : public QObject {
 public:
  TimeInForceFields(FormTexts& texts, QWidget* parent, std::function<QString()> exchange);

  QLabel* label;
  QComboBox* choice;
  QLabel* dateLabel;
  DateEdit* date;

  void reset();         // to today
  void allow(bool on);  // some orders stand for today only
  void readInto(OrderDraft& order) const;

 private:
  void OnTimeInForceChanged();

  const std::function<QString()> exchange_;
};
