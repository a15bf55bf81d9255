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
    if (type != QEvent::MouseMove) onInput();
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

void Hand::key(QEvent::Type type, QKeyCombination key, const QString& text, bool isRepeat) {
  then([=, this] {
    QWindow* window = QGuiApplication::focusWindow();
    if (!window) return;
    if (!isRepeat) onInput();
    qt_handleKeyEvent(window, type, key.key(), key.keyboardModifiers(), text, isRepeat);
  });
}

void Hand::press(QKeyCombination combination, int repeats) {
  const bool isPrinted =
      combination.key() <= Qt::Key_AsciiTilde && !(combination.keyboardModifiers() & ~Qt::KeypadModifier);
  const QString text = isPrinted ? QString(QChar(combination.key())) : QString();
  for (int i = 0; i <= repeats; ++i) key(QEvent::KeyPress, combination, text, i > 0);
  key(QEvent::KeyRelease, combination, text, false);
}

void Hand::type(const QString& text) {
  for (const QChar c : text) {
    const QKeyCombination combination(c.unicode() < 128 ? Qt::Key(c.toUpper().unicode()) : Qt::Key_unknown);
    key(QEvent::KeyPress, combination, c, false);
    key(QEvent::KeyRelease, combination, c, false);
  }
}
