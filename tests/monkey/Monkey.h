// A user without a plan, who knows just enough to get in and to place an order now and then.
#pragma once

#include <QPointer>

#include "monkey/Dice.h"
#include "monkey/Hand.h"

class QLineEdit;

class Monkey {
 public:
  Monkey(Dice& dice, Hand& hand, QString folder) : dice_(dice), hand_(hand), folder_(std::move(folder)) {}

  QString pin;

  // Gives the hand its next gesture.
  void decide();
  // True when the way into a session needs the user now, who then does what is needed and nothing else.
  bool getsIn();

 private:
  void answer(QWidget& dialog);
  void choose(QWidget& popup);
  void work();
  void openMenu();
  void placeOrder(QWidget& window);
  void touch(QWidget& window);
  void pressSomeKey();
  void pressOrHold(QKeyCombination key);
  void typeAndWait(QLineEdit& edit, const QString& text);
  void clickIn(QWidget& widget);

  Dice& dice_;
  Hand& hand_;
  const QString folder_;  // for the files that the program writes
  QPointer<QWidget> dialog_;
  int triesAtDialog_ = 0;
};
