// The cash of an account, with a column for each currency.
#pragma once

#include "account/view/BalanceView.h"

class LabelValueGrid;

class CCashBalanceView : public BalanceView {
 public:
  explicit CCashBalanceView(Zone zone = Zone::HongKong);

 protected:
  void FillGrid() override;

 private:
  LabelValueGrid* const currencies_;
};

struct CCashBalanceGlobalView : CCashBalanceView {
  CCashBalanceGlobalView() : CCashBalanceView(Zone::Global) {}
};
