// How long an order stands: today, or until a date within half a year.
#pragma once

#include <QComboBox>
#include <QLabel>

#include "controls/edit/DateEdits.h"

class FormTexts;
struct OrderDraft;

class TimeInForceFields : public QObject {
 public:
  TimeInForceFields(FormTexts& texts, QWidget* parent);

  QLabel* label;
  QComboBox* choice;
  QLabel* dateLabel;
  DateEdit* date;

  void reset();         // to today
  void allow(bool on);  // some orders stand for today only
  void readInto(OrderDraft& order) const;

 private:
  void OnTimeInForceChanged();
};
