// How an automated order goes on: when it is filled, the server places the opposite order a spread away, and with a
// loop the first one again. The spread of the order's own side counts only in a loop; a loop and partial fills
// exclude each other.
#pragma once

#include <QCheckBox>

#include "orders/pad/PadPart.h"

class PadGrid;

class AlgoFields : public PadPart {
 public:
  struct Captions {
    int buySpread, sellSpread, partialFill, loop;
  };
  AlgoFields(COrderTicketView& pad, const Captions& captions);

  enum Labels { Beside, Above };
  void layOut(PadGrid& grid, Labels spreads = Beside);

 private:
  void cleared() override;
  void sideChanged() override;
  void orderTypeChanged() override;
  void addTo(OrderDraft& order) override;
  void step(PadField field, bool up, int least, int most);
  void showUsable();

  QCheckBox* const partialFill_;
  QCheckBox* const loop_;
};
