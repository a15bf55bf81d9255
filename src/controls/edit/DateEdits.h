// Dates and times of orders and questions: "2026/12/31" with a calendar to open, and "09:30:00".
//
// The wheel turns them only while they have the focus, so that nobody changes an order by rolling past it.
#pragma once

#include <QDateEdit>
#include <QTimeEdit>

class DateEdit : public QDateEdit {
 public:
  explicit DateEdit(QWidget* parent = nullptr);

 protected:
  void focusInEvent(QFocusEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
};

class TimeEdit : public QTimeEdit {
 public:
  explicit TimeEdit(QWidget* parent = nullptr);

 protected:
  void wheelEvent(QWheelEvent* event) override;
};
