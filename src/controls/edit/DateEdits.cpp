#include "controls/edit/DateEdits.h"

#include <QCalendarWidget>
#include <QPainter>
#include <QTextCharFormat>
#include <QToolButton>
#include <QWheelEvent>

#include "look/Look.h"
#include "model/ModelHost.h"

namespace {

// The arrows of the calendar's head: the triangle that points right, or its mirror image.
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

}  // namespace

DateEdit::DateEdit(QWidget* parent) : QDateEdit(parent) {
  setDisplayFormat(QStringLiteral("yyyy/MM/dd"));
  setCalendarPopup(true);
  setFocusPolicy(Qt::StrongFocus);
  QCalendarWidget* calendar = calendarWidget();
  calendar->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
  calendar->setHorizontalHeaderFormat(QCalendarWidget::ShortDayNames);
  QPalette colours = calendar->palette();
  colours.setColor(QPalette::AlternateBase, look::kHeader);
  calendar->setPalette(colours);
  for (const bool back : {true, false})
    if (auto* arrow = calendar->findChild<QToolButton*>(back ? "qt_calendar_prevmonth" : "qt_calendar_nextmonth"))
      arrow->setIcon(monthArrow(back));
  QTextCharFormat quiet;  // markets are closed then
  quiet.setForeground(look::kInkOff);
  for (const auto day : {Qt::Saturday, Qt::Sunday}) calendar->setWeekdayTextFormat(day, quiet);
}

// Before the calendar can open.
void DateEdit::focusInEvent(QFocusEvent* event) {
  constexpr QLocale::Territory kPlaces[] = {QLocale::UnitedKingdom, QLocale::HongKong, QLocale::China};
  const int language = std::clamp(ModelHost::current().GetLanguage(), 0, 2);
  calendarWidget()->setLocale(QLocale(language ? QLocale::Chinese : QLocale::English, kPlaces[language]));
  QDateEdit::focusInEvent(event);
}

void DateEdit::wheelEvent(QWheelEvent* event) { hasFocus() ? QDateEdit::wheelEvent(event) : event->ignore(); }

TimeEdit::TimeEdit(QWidget* parent) : QTimeEdit(parent) {
  setDisplayFormat(QStringLiteral("HH:mm:ss"));
  setFocusPolicy(Qt::StrongFocus);
}

void TimeEdit::wheelEvent(QWheelEvent* event) { hasFocus() ? QTimeEdit::wheelEvent(event) : event->ignore(); }
