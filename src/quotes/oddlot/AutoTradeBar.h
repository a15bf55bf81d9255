// The limits of automatic trading on one side of the odd-lot book, and the button that starts and stops it.
#pragma once

#include <QWidget>

#include "platform/windows/KeyTaker.h"
#include "quotes/oddlot/OddLotBook.h"

class CFloatEdit;
class FormTexts;
class QPushButton;

class AutoTradeBar : public QWidget, public platform::KeyTaker {
  Q_OBJECT
 public:
  // Bids are sold to, offers are bought.
  AutoTradeBar(FormTexts& texts, BookSide side);

  OddLotLimits limits() const;
  void clearLimits();
  void refusePrice();

  bool isRunning() const { return isRunning_; }
  // Locks the limits while automatic trading runs.
  void setRunning(bool isRunning);

  bool takeKey(const QKeyEvent& key) override;

 signals:
  void limitsChanged();
  void buttonClicked();

 private:
  CFloatEdit* makeLimit(int decimals);
  void showButton();

  const BookSide side_;
  bool isRunning_ = false;
  CFloatEdit *price_, *lowest_, *highest_;
  QPushButton* button_;
};
