// The user's hands, as X11 brings them to the program, and what comes in between by itself.
//
//   hands::hold(Qt::Key_F5, 30);                          // one press, thirty repeats
//   hands::type("50");
//   hands::byItself([&] { pad.OnApiReply(late); });       // an answer, a push, a timer
//   hands::type("00");
//   hands::doubleClick(at);                               // the second click reaches whatever is there by then
#pragma once

#include <QApplication>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QTimer>
#include <QWidget>
#include <QWindow>

#include <functional>

#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"

namespace hands {

inline quint64 now = 1000;

// To the window that has the keyboard by now.
inline void send(QEvent::Type type, int key, const QString& text) {
  QKeyEvent event(type, key, {}, quint32(key) | 1, 0, 0, text);
  event.setTimestamp(now);
  if (QWindow* window = QGuiApplication::focusWindow()) QCoreApplication::sendEvent(window, &event);
}

// Each repeat is a release and a press of the same moment, and not marked as one: Qt misses half of them.
inline void hold(int key, int repeats, const QString& text = {}) {
  send(QEvent::KeyPress, key, text);
  for (now += 300; repeats > 0; --repeats, now += 30) {
    send(QEvent::KeyRelease, key, text);
    send(QEvent::KeyPress, key, text);
  }
  send(QEvent::KeyRelease, key, text);
  now += 30;
}

inline void type(const QString& text) {
  for (const QChar c : text) hold(c.toUpper().unicode(), 0, c);
}

inline void byItself(const std::function<void()>& work) {
  const platform::Turn turn(platform::Turn::Others);
  work();
}

inline void click(const QPoint& at, QEvent::Type press = QEvent::MouseButtonPress) {
  for (const QEvent::Type type : {press, QEvent::MouseButtonRelease}) {
    QWindow* window = QGuiApplication::topLevelAt(at);
    if (!window) return;
    const Qt::MouseButtons held = type == press ? Qt::LeftButton : Qt::NoButton;
    QMouseEvent event(type, window->mapFromGlobal(QPointF(at)), at, Qt::LeftButton, held, {});
    QCoreApplication::sendEvent(window, &event);
  }
}

// The first click may open a dialog, and return only after it.
inline void doubleClick(const QPoint& at) {
  QTimer::singleShot(100, qApp, [at] { click(at, QEvent::MouseButtonDblClick); });
  click(at);
}

// Nobody has touched the program yet.
inline void forget() {
  QCursor::setPos(0, 0);
  static_cast<platform::Application*>(qApp)->forgetInput();
}

}  // namespace hands
