// The heading of an order: its number and exchange, and its side and status in their colours.
#pragma once

#include <QWidget>

#include "platform/Clock.h"

class CColorStatic;
class COrders;
class FormTexts;
class QLabel;

class OrderHeading : public QWidget {
 public:
  explicit OrderHeading(FormTexts& texts);
  void showOrder(const COrders& order);

 private:
  void showWhetherGone(const COrders& order);

  CColorStatic* const number_;
  CColorStatic* const exchange_;
  CColorStatic* const side_;
  CColorStatic* const status_;
  QLabel* const gone_;
  platform::Timer look_;
};
