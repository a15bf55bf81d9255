// How the Hong Kong account is split between cash and the kinds of instrument, as a pie.
#pragma once

#include "account/view/BalanceView.h"

class CPieChartWnd;

class CAssetAllocationView : public BalanceView {
 public:
  CAssetAllocationView();


 protected:
  void FillGrid() override;

 private:
  CPieChartWnd* const chart_;
};
