#include "monkey/Hand.h"

#include <QApplication>
#include <QPointer>
#include <QTest>
#include <QWheelEvent>
#include <QWindow>

void Hand::move() {
  const auto motion = std::move(motions_.front());
  motions_.pop_front();
  motion();
}

void Hand::mouse(QWidget& widget, const QPoint& at, QEvent::Type type, Qt::MouseButton button, bool isSecondClick) {
  const QPointer<QWindow> window = widget.window()->windowHandle();
  const QPoint global = widget.mapToGlobal(at);
  then([=, this] {
    if (!window || (!window->isVisible() && type == QEvent::MouseButtonPress)) return;
    if (type == QEvent::MouseButtonPress && !isSecondClick) pauses_ += 1000;
    if (type != QEvent::MouseMove) onInput(type == QEvent::MouseButtonPress);
    qt_handleMouseEvent(window, window->mapFromGlobal(global), global,
                        type == QEvent::MouseButtonRelease ? Qt::NoButton : button,
                        type == QEvent::MouseMove ? Qt::NoButton : button, type, {}, int(clock_.elapsed()) + pauses_);
  });
}

void Hand::click(QWidget& widget, const QPoint& at, Qt::MouseButton button) {
  mouse(widget, at, QEvent::MouseMove, Qt::NoButton);
  mouse(widget, at, QEvent::MouseButtonPress, button);
  mouse(widget, at, QEvent::MouseButtonRelease, button);
}

void Hand::doubleClick(QWidget& widget, const QPoint& at) {
  click(widget, at);
  mouse(widget, at, QEvent::MouseButtonPress, Qt::LeftButton, true);
  mouse(widget, at, QEvent::MouseButtonRelease, Qt::LeftButton);
}

void Hand::drag(QWidget& widget, const QPoint& from, const QPoint& by) {
  mouse(widget, from, QEvent::MouseButtonPress, Qt::LeftButton);
  mouse(widget, from + by / 2, QEvent::MouseMove, Qt::LeftButton);
  mouse(widget, from + by, QEvent::MouseMove, Qt::LeftButton);
  mouse(widget, from + by, QEvent::MouseButtonRelease, Qt::LeftButton);
}

void Hand::turnWheel(QWidget& widget, int notches) {
  then([window = QPointer(widget.window()->windowHandle()), global = widget.mapToGlobal(widget.rect().center()),
        notches] {
    if (!window) return;
    QWheelEvent turn(window->mapFromGlobal(global), global, {}, {0, notches * QWheelEvent::DefaultDeltasPerStep}, {},
                     {}, Qt::NoScrollPhase, false);
    QApplication::sendEvent(window, &turn);
  });
}

void Hand::key(QEvent::Type type, QKeyCombination key, const QString& text) {
  then([=, this] {
    QWindow* window = QGuiApplication::focusWindow();
    if (!window) return;
    onInput(type == QEvent::KeyPress);
    qt_handleKeyEvent(window, type, key.key(), key.keyboardModifiers(), text);
  });
}

// Nobody's doing: a repeat earns the user no right to anything.
void Hand::repeat(QKeyCombination key) {
  then([=, this] {
    const auto moment = quint64(clock_.elapsed() + pauses_);  // one for both, as from a keyboard
    for (const QEvent::Type type : {QEvent::KeyRelease, QEvent::KeyPress}) {
      QWindow* window = QGuiApplication::focusWindow();
      if (!window) return;
      QKeyEvent event(type, key.key(), key.keyboardModifiers(), quint32(key.key()) | 1, 0, 0, textOf(key));
      event.setTimestamp(moment);
      QCoreApplication::sendEvent(window, &event);
    }
  });
}

QString Hand::textOf(QKeyCombination key) {
  const bool isPrinted = key.key() <= Qt::Key_AsciiTilde && !(key.keyboardModifiers() & ~Qt::KeypadModifier);
  return isPrinted ? QString(QChar(key.key())) : QString();
}

void Hand::hold(QKeyCombination combination, int repeats) {
  key(QEvent::KeyPress, combination, textOf(combination));
  for (int i = 0; i < repeats; ++i) repeat(combination);
  key(QEvent::KeyRelease, combination, textOf(combination));
}

void Hand::press(QKeyCombination combination) { hold(combination, 0); }

void Hand::type(const QString& text) {
  for (const QChar c : text) {
    const QKeyCombination combination(c.unicode() < 128 ? Qt::Key(c.toUpper().unicode()) : Qt::Key_unknown);
    key(QEvent::KeyPress, combination, c);
    key(QEvent::KeyRelease, combination, c);
  }
}
