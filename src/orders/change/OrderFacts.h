// What an order is, to read, in the colour of its side.
#pragma once

#include "controls/grid/RecordGrid.h"

class COrders;

struct OrderFact {
  int name;  // text id
  QString value;
  bool isBold = false;
};

class OrderFacts : public RecordGrid<OrderFact> {
 public:
  explicit OrderFacts(const COrders& order);

  void show(std::vector<OrderFact> facts);
  // As high as its rows; the values get the room that their names leave.
  void fit();
  // On a low screen it scrolls, for the fields and buttons below it to stay in sight.
  void giveWay(int excess);

 protected:
  void resizeEvent(QResizeEvent* event) override;

 private:
  void fitValues();

  int rows_ = 0;
};
