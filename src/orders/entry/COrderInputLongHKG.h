// The order pad that lies in one long row. The side is chosen in a list.
#pragma once

#include "orders/entry/CLargePadView.h"

class COrderInputLongHKG : public CLargePadView {
 public:
  COrderInputLongHKG();

 protected:
  void sideShown() override;
  void UpdateSideCaptions() override;
  bool runWord(const QString& word, bool isHeld) override;
  QAbstractButton* maximumButton(OrderSide which) const override { return side() == which ? maximum_ : nullptr; }

 private:
  void layOut();
  void OnMaxButton();
  void OnMaxButtonRightClick(const QPoint& at);

  CButtonToolTip* maximum_;
};
