// Hears what a screen reader reads out by itself: the notifications that appear.
#pragma once

#include <QAccessible>
#include <QApplication>
#include <QEvent>

class Listener : public QObject {
 public:
  Listener() { qApp->installEventFilter(this); }

  QStringList heard;

 private:
  bool eventFilter(QObject* shown, QEvent* event) override {
    if (event->type() != QEvent::Show || !shown->isWidgetType()) return false;
    const QAccessibleInterface* spoken = QAccessible::queryAccessibleInterface(shown);
    if (spoken && spoken->role() == QAccessible::Notification) heard << spoken->text(QAccessible::Name);
    return false;
  }
};
