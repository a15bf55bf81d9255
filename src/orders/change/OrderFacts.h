// A list of an order's facts to read, in the colour of its side.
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
  // Makes the list as high as its rows, and gives the values the width that the names leave.
  void fit();
  // Makes the list lower by `excess`, and lets it scroll: on a low screen, the fields and buttons below it stay in
  // sight.
  void shrinkBy(int excess);

 protected:
  void resizeEvent(QResizeEvent* event) override;

 private:
  void fitValues();

  int rows_ = 0;
};
