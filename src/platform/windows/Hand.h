// Where the user's hand is at work: in the window that has had the last key, click or movement of the mouse. A mouse
// that has just been used also has it in the window that lies under it by now, as after a click that has closed a
// dialog. Questions, messages and menus are a part of the work that has led to them. After two seconds without a touch,
// the hand rests.
//
// A list keeps its rows where they are while the hand is in its window (controls/grid/GridView).
#pragma once

#include <QEvent>
#include <QPointer>
#include <QWidget>

#include <optional>

#include "platform/Clock.h"

namespace platform {

class Hand : public QObject {
  Q_OBJECT

 public:
  // In the window around this part of it.
  bool isAt(const QWidget& part) const;
  bool isResting() const;
  bool wasLastAt(const QWidget& part) const;  // the same, though it may rest by now

  void follow(const QObject& receiver, const QEvent& event);  // each event of the program
  void forget();                                              // as if nobody had touched the program yet

 signals:
  void left();                           // it rests, or has gone on to another window: ask isAt()
  void clickLost(const QWidget* there);  // it was a part of another click, and has done nothing

 private:
  void awaitRest();

  QPointer<const QWidget> window_;  // a frame, or else a window of the desktop
  std::optional<std::chrono::milliseconds> touchedAt_;
  bool isAtMouse_ = false;
  Timer rest_;
};

}  // namespace platform
