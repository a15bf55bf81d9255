// Shows everything that is known about one order, on several pages. Each zone has one such window.
#pragma once

#include "shell/views/TabFrame.h"
#include "shell/windows/DetailWindows.h"

class COrderDetailFrm : public TabFrame, public OrderDetailWindow {
 public:
  COrderDetailFrm(platform::MdiArea& area, const WindowRow& row);
  static void provide(WindowCatalogue& windows);

  // Shows another order. The tab and the zoom level stay as they are.
  void ShowOrder(const COrders& order, int zoomType) override;
};
