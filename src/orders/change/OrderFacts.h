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

 protected:
  void resizeEvent(QResizeEvent* event) override;

 private:
  void fitValues();

  int rows_ = 0;
};
