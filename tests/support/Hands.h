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

#include <chrono>
#include <functional>

#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyboardPlace.h"

namespace hands {

// How long the program has stood still since the key or click that it is about to hear of.
inline std::chrono::milliseconds late{};

// As the window system does. Without such a pause, the event has no stamp: it counts from when the program hears of it,
// however slow this computer is.
inline void stamp(QInputEvent& event) {
  if (late.count() == 0) return;
  const auto now = std::chrono::steady_clock::now().time_since_epoch() - late;
  event.setTimestamp(quint64(std::chrono::duration_cast<std::chrono::milliseconds>(now).count()));
}

// To the window that has the keyboard by now.
inline void send(QEvent::Type type, int key, const QString& text, bool isRepeat = false) {
  QKeyEvent event(type, key, {}, text, isRepeat);
  stamp(event);
  if (QWindow* window = QGuiApplication::focusWindow()) QCoreApplication::sendEvent(window, &event);
}

inline void hold(int key, int repeats, const QString& text = {}) {
  send(QEvent::KeyPress, key, text);
  while (repeats-- > 0) send(QEvent::KeyPress, key, text, true);
  send(QEvent::KeyRelease, key, text);
}

inline void type(const QString& text) {
  for (const QChar c : text) hold(c.toUpper().unicode(), 0, c);
}

inline void byItself(const std::function<void()>& work) {
  const platform::Turn turn(platform::Turn::Others);
  work();
}

inline void click(const QPoint& at, QEvent::Type press = QEvent::MouseButtonPress, Qt::KeyboardModifiers keys = {}) {
  for (const QEvent::Type type : {press, QEvent::MouseButtonRelease}) {
    QWindow* window = QGuiApplication::topLevelAt(at);
    if (!window) return;
    const Qt::MouseButtons held = type == press ? Qt::LeftButton : Qt::NoButton;
    QMouseEvent event(type, window->mapFromGlobal(QPointF(at)), at, Qt::LeftButton, held, keys);
    stamp(event);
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
