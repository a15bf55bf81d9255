// Dates and times of orders and questions: "2026/12/31" with a calendar to open, and "09:30:00".
//
// The user types the parts from the first to the last, with separators or without. A click selects the part under the
// mouse. More digits than there is room for begin the whole date anew, or after a pause of two seconds the present part
// alone. Backspace takes back the last digit, also when that has led on to the next part. Home and Ctrl+A select the
// first part. One Tab leaves the field. The wheel changes a date only while the field has the focus, so that it changes
// no order when the mouse just passes.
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
  void writeAnew(QString typed, int part);

  bool isTyping_ = false;
  QString written_;    // digits and separators typed since a click or another key
  int firstPart_ = 0;  // the part in which they began
  QDateTime writtenOver_;  // what stood there before them
  std::chrono::milliseconds writtenAt_{0};
};

// The days that a date field offers.
struct DayChoice {
  QDate proposed;
  QDate first, last;  // the days that are allowed
  bool allows(const QDate& day) const { return day >= first && day <= last; }
};

class DateEdit : public EditByParts<QDateEdit> {
  Q_OBJECT

 public:
  explicit DateEdit(QWidget* parent = nullptr);

  // Shows the proposed day. The calendar and the arrow keys offer the allowed days only. Any day can be typed: while
  // the user types a date in January over one in December, other days stand there for a moment. With setDateRange, Qt
  // would refuse these.
  //
  // When the market's next day begins (model/MarketTime.h), `choice` is called again. A field that still shows the day
  // proposed before then shows the new one. A day that the user has chosen stays, allowed or not.
  void offerDays(std::function<DayChoice()> choice);
  void followMarketDay();     // called by the base of all windows
  QDate allowedDate() const;  // invalid while the field has no whole date, or one that is not allowed
  const DayChoice& offered() const { return offered_; }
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
