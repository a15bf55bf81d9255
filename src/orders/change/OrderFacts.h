// What an order is, to read, in the colour of its side.
#pragma once

#include "controls/grid/RecordGrid.h"

class COrders;

struct OrderFact {
  int name;  // text id; that of the status makes the cell wear its colour
  QString value;
  bool isBold = false;

  static constexpr int kStatus = 103845;
};

class OrderFacts : public RecordGrid<OrderFact> {
 public:
  explicit OrderFacts(const COrders& order);

  void show(std::vector<OrderFact> facts);
  // As high as its rows, and wide enough for a name.
  void fit();

 protected:
  void resizeEvent(QResizeEvent* event) override;

 private:
  int rows_ = 0;
};
