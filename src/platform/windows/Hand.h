// Tells in which window the user is at work: the one that had the last key, click or movement of the mouse. Questions,
// messages and menus belong to the work that has led to them. The hand rests when there has been no touch for
// kTimeToRest.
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
  // True when the hand is in the window around this part, and does not rest.
  bool isAt(const QWidget& part) const;
  bool isResting() const;
  bool wasLastAt(const QWidget& part) const;  // also true while the hand rests

  void follow(const QObject& receiver, const QEvent& event);  // called for each event of the program
  void forget();                                              // for tests: forgets all touches

 signals:
  void left();                           // the hand has gone to another window, or rests: ask isAt()
  void clickLost(const QWidget* there);  // a stray click on this control has been dropped

 private:
  void awaitRest();

  QPointer<const QWidget> window_;  // see windowAround()
  std::optional<std::chrono::milliseconds> touchedAt_;
  Timer rest_;
};

}  // namespace platform
