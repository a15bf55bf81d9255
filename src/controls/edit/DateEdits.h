// Dates and times of orders and questions: "2026/12/31" with a calendar to open, and "09:30:00".
//
// They are typed from the first part to the last, with their separators or without. A click selects the part under it:
// who goes on typing behind the last one has meant the whole, and after a pause that last one. Home or Ctrl+A begins
// anew. One Tab leaves the field. The wheel turns them only while they have the focus, so that nobody changes an order
// by rolling past it.
#pragma once

#include <QDateEdit>
#include <QTimeEdit>

#include <chrono>
#include <functional>

template <class Edit>
class EditByParts : public Edit {
 protected:
  EditByParts(const QString& format, QWidget* parent);

  bool eventFilter(QObject* watched, QEvent* event) override;
  void focusInEvent(QFocusEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  bool focusNextPrevChild(bool next) override;

 private:
  void goToPart(int part);
  void write(QKeyEvent* event);

  bool isTyping_ = false;
  QString written_;    // since a click or another key
  int firstPart_ = 0;  // that it began with
  std::chrono::milliseconds writtenAt_{0};
};

// What a date field offers on some day.
struct DayChoice {
  QDate proposed;
  QDate first, last;  // that are allowed
};

class DateEdit : public EditByParts<QDateEdit> {
  Q_OBJECT

 public:
  explicit DateEdit(QWidget* parent = nullptr);

  // Shows the day that is proposed. The calendar and the arrow keys keep to those allowed. Typing does not: the way
  // from December to January leads through others, which is where a range set by setDateRange gets stuck.
  //
  // When the market's day moves on (model/MarketTime.h), the choice is asked for again. A field that still shows what
  // was proposed then moves with it. Another day is the user's: it stays, allowed or not.
  void offerDays(std::function<DayChoice()> choice);
  void followMarketDay();     // the base of all windows sees to it
  QDate allowedDate() const;  // invalid while what stands there is no whole date, or not one of them
  void takeNearestAllowed();
  void stepBy(int steps) override;

 protected:
  bool eventFilter(QObject* watched, QEvent* event) override;
  void focusInEvent(QFocusEvent* event) override;

 private:
  QDate shownDate() const;

  std::function<DayChoice()> choice_;
  DayChoice offered_{{}, minimumDate(), maximumDate()};
};

class TimeEdit : public EditByParts<QTimeEdit> {
  Q_OBJECT

 public:
  explicit TimeEdit(QWidget* parent = nullptr);
};
