// Mouse and keyboard, as the window system delivers them. What is asked for waits in a queue and happens one motion at
// a time, so that a dialog which one motion opens gets the next.
#pragma once

#include <QElapsedTimer>
#include <QWidget>

#include <deque>
#include <functional>

class Hand {
 public:
  Hand() { clock_.start(); }

  void click(QWidget& widget, const QPoint& at, Qt::MouseButton button = Qt::LeftButton);
  void doubleClick(QWidget& widget, const QPoint& at);
  void drag(QWidget& widget, const QPoint& from, const QPoint& by);
  void turnWheel(QWidget& widget, int notches);
  void press(QKeyCombination key);
  // Each repeat comes as X11 brings it: a release and a press of the same moment.
  void hold(QKeyCombination key, int repeats);
  void type(const QString& text);
  // Decides what comes next when the motions before it are done.
  void then(std::function<void()> decide) { motions_.push_back(std::move(decide)); }

  bool isBusy() const { return !motions_.empty(); }
  void move();

  // Before each press or release that can make the program do something.
  std::function<void(bool isPress)> onInput = [](bool) {};

 private:
  void mouse(QWidget& widget, const QPoint& at, QEvent::Type type, Qt::MouseButton button, bool isSecondClick = false);
  void key(QEvent::Type type, QKeyCombination key, const QString& text);
  void repeat(QKeyCombination key);
  static QString textOf(QKeyCombination key);

  std::deque<std::function<void()>> motions_;
  QElapsedTimer clock_;
  int pauses_ = 0;  // milliseconds that are added to the clock, to keep single clicks apart
};
