#include "controls/edit/DateEdits.h"

#include <QCalendarWidget>
#include <QLineEdit>
#include <QPainter>
#include <QScopedValueRollback>
#include <QTextCharFormat>
#include <QToolButton>
#include <QWheelEvent>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "platform/UsersTurn.h"

namespace {

// An arrow of the calendar's head: the icon points right, and is mirrored for the one that goes back.
QIcon monthArrow(bool back) {
  return look::paintedIcon([back](QPainter& p, const QRect& place, QIcon::Mode) {
    p.save();
    p.translate(QRectF(place).center());
    if (back) p.scale(-1, 1);
    const double half = place.width() / 2.;
    look::drawIcon(p, QRectF(-half, -half, 2 * half, 2 * half), look::Icon::Release, look::kPaper);
    p.restore();
  });
}

bool isDigit(const QString& text) { return text.size() == 1 && text.front().isDigit(); }

}  // namespace

template <class Edit>
EditByParts<Edit>::EditByParts(const QString& format, QWidget* parent) : Edit(parent) {
  this->setDisplayFormat(format);
  this->setFocusPolicy(Qt::StrongFocus);
  this->lineEdit()->installEventFilter(this);
}

template <class Edit>
bool EditByParts<Edit>::eventFilter(QObject* watched, QEvent* event) {
  if (event->type() == QEvent::MouseButtonRelease && watched == this->lineEdit()) {
    this->setSelectedSection(this->currentSection());
    written_.clear();
  }
  return Edit::eventFilter(watched, event);
}

// Selects the first part of the date. With Shift+Tab, Qt would select the last one.
template <class Edit>
void EditByParts<Edit>::focusInEvent(QFocusEvent* event) {
  const bool isWayBack = event->reason() == Qt::BacktabFocusReason;
  QFocusEvent in(event->type(), isWayBack ? Qt::TabFocusReason : event->reason());
  written_.clear();
  Edit::focusInEvent(&in);
}

// Any of the usual separators selects the next part, and so does the right arrow key while the user is typing. After
// the last digit of a part, the next one is selected already, and a separator does nothing: it would skip a part.
template <class Edit>
void EditByParts<Edit>::keyPressEvent(QKeyEvent* event) {
  const QString text = event->text();
  if (event->key() == Qt::Key_Backspace && !written_.isEmpty()) {
    this->setDateTime(writtenOver_);
    return writeAnew(written_.chopped(1), firstPart_);
  }
  const bool isEnd = event->matches(QKeySequence::MoveToEndOfLine);
  const bool isOnward = event->key() == Qt::Key_Right && !written_.isEmpty();
  const bool isSeparator = isOnward || (!text.isEmpty() && QStringView(u"/:-. ").contains(text));
  if (isSeparator || isDigit(text)) {
    if (written_.isEmpty()) firstPart_ = this->currentSectionIndex(), writtenOver_ = this->dateTime();
    written_ += text;
  } else if (event->key() != Qt::Key_Shift) {
    written_.clear();
  }

  if (isEnd || event->matches(QKeySequence::SelectAll) || event->matches(QKeySequence::MoveToStartOfLine)) {
    this->setSelectedSection(this->sectionAt(isEnd ? this->sectionCount() - 1 : 0));
  } else if (isSeparator) {
    if (!this->lineEdit()->hasSelectedText()) goToPart(this->currentSectionIndex() + 1);
  } else {
    write(event);
  }
}

// Types a digit. When the text is full, Qt refuses the digit. If it comes within two seconds of the digit before, the
// user is typing the whole date, and has begun with a part in its middle: all digits are typed again from the first
// part on. After a longer pause, the digit begins the present part again.
template <class Edit>
void EditByParts<Edit>::write(QKeyEvent* event) {
  const QString before = this->text();
  const auto now = platform::pressedAt();
  const bool isInOneGo = now - std::exchange(writtenAt_, now) < platform::kTimeToRest;
  {
    const QScopedValueRollback typing(isTyping_, true);
    Edit::keyPressEvent(event);
  }
  const bool wasFull = before.size() == this->displayFormat().size();
  if (!isDigit(event->text()) || !wasFull || this->text() != before) return;
  if (isInOneGo && firstPart_ == 0) return;  // a digit after the whole date
  isInOneGo ? writeAnew(written_, 0) : writeAnew(event->text(), this->currentSectionIndex());
}

template <class Edit>
void EditByParts<Edit>::writeAnew(QString typed, int part) {
  written_.clear();
  goToPart(part);
  for (const QChar c : typed) {
    QKeyEvent key(QEvent::KeyPress, c.unicode(), {}, c);
    keyPressEvent(&key);
  }
}

template <class Edit>
void EditByParts<Edit>::goToPart(int part) {
  if (part >= 0 && part < this->sectionCount()) this->setSelectedSection(this->sectionAt(part));
}

template <class Edit>
void EditByParts<Edit>::wheelEvent(QWheelEvent* event) {
  this->hasFocus() ? Edit::wheelEvent(event) : event->ignore();
}

// Tab leaves the field from any part. Qt also calls this after the last digit of a part: then the next part is
// selected, but the field is not left after the last one, or the next digit would be typed into another field.
template <class Edit>
bool EditByParts<Edit>::focusNextPrevChild(bool next) {
  if (!isTyping_) return QWidget::focusNextPrevChild(next);
  goToPart(this->currentSectionIndex() + (next ? 1 : -1));
  return true;
}

template class EditByParts<QDateEdit>;
template class EditByParts<QTimeEdit>;

DateEdit::DateEdit(QWidget* parent) : EditByParts(QStringLiteral("yyyy/MM/dd"), parent) {
  setCalendarPopup(true);
  QCalendarWidget* calendar = calendarWidget();
  calendar->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
  calendar->setHorizontalHeaderFormat(QCalendarWidget::ShortDayNames);
  QPalette colours = calendar->palette();
  colours.setColor(QPalette::AlternateBase, look::kHeader);
  calendar->setPalette(colours);
  for (const bool back : {true, false})
    if (auto* arrow = calendar->findChild<QToolButton*>(back ? "qt_calendar_prevmonth" : "qt_calendar_nextmonth"))
      arrow->setIcon(monthArrow(back));
  QTextCharFormat quiet;  // for weekends, when markets are closed
  quiet.setForeground(look::kInkOff);
  for (const auto day : {Qt::Saturday, Qt::Sunday}) calendar->setWeekdayTextFormat(day, quiet);
}

void DateEdit::offerDays(std::function<DayChoice()> choice) {
  choice_ = std::move(choice);
  offered_ = choice_();
  setDate(offered_.proposed);
  calendarWidget()->installEventFilter(this);
}

void DateEdit::followMarketDay() {
  if (!choice_) return;
  const bool isProposal = shownDate() == offered_.proposed;
  offered_ = choice_();
  if (isProposal) setDate(offered_.proposed);
}

QDate DateEdit::shownDate() const { return QDate::fromString(text(), u"yyyy/M/d"); }

QDate DateEdit::allowedDate() const {
  const QDate shown = shownDate();
  return offered_.allows(shown) ? shown : QDate();
}

void DateEdit::stepBy(int steps) {
  QDateEdit::stepBy(steps);
  takeNearestAllowed();
}

void DateEdit::takeNearestAllowed() {
  if (const QDate allowed = std::clamp(date(), offered_.first, offered_.last); allowed != date()) setDate(allowed);
}

// Sets the range of the calendar when it opens: Qt has just set that of the edit, which has no limits.
bool DateEdit::eventFilter(QObject* watched, QEvent* event) {
  if (event->type() == QEvent::Show && watched == calendarWidget())
    calendarWidget()->setDateRange(offered_.first, offered_.last);
  return EditByParts::eventFilter(watched, event);
}

// Gives the calendar the present language. The edit always has the focus before its calendar opens.
void DateEdit::focusInEvent(QFocusEvent* event) {
  constexpr QLocale::Territory kPlaces[] = {QLocale::UnitedKingdom, QLocale::HongKong, QLocale::China};
  const int language = std::clamp(ModelHost::current().GetLanguage(), 0, 2);
  calendarWidget()->setLocale(QLocale(language ? QLocale::Chinese : QLocale::English, kPlaces[language]));
  EditByParts::focusInEvent(event);
}

TimeEdit::TimeEdit(QWidget* parent) : EditByParts(QStringLiteral("HH:mm:ss"), parent) {}
