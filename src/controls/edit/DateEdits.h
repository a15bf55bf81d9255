// Dates and times of orders and questions: "2026/12/31" with a calendar to open, and "09:30:00".
//
// They are typed from the first part to the last, with their separators or without. A click selects the part under it,
// and Ctrl+A begins anew. The wheel turns them only while they have the focus, so that nobody changes an order by
// rolling past it.
#pragma once

#include <QDateEdit>
#include <QTimeEdit>

template <class Edit>
class EditByParts : public Edit {
 protected:
  EditByParts(const QString& format, QWidget* parent);

  bool eventFilter(QObject* watched, QEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
};

class DateEdit : public EditByParts<QDateEdit> {
  Q_OBJECT

 public:
  explicit DateEdit(QWidget* parent = nullptr);

  // The calendar and the arrow keys keep to them. Typing does not: the way from December to January leads through
  // dates that are not allowed, which is where a range set by setDateRange gets stuck.
  void setAllowedDates(QDate first, QDate last);
  QDate allowedDate() const;  // invalid while what stands there is no whole date, or not one of them
  void stepBy(int steps) override;

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;
  void focusInEvent(QFocusEvent* event) override;

 private:
  QDate first_ = minimumDate(), last_ = maximumDate();
};

class TimeEdit : public EditByParts<QTimeEdit> {
 public:
  explicit TimeEdit(QWidget* parent = nullptr);
};
