// An order with a second price: once the market has reached the trigger, the order moves there.
#pragma once

#include "orders/entry/COrderTicketView.h"

class QCheckBox;
class TimeInForceFields;

class COrderInputOCO : public COrderTicketView {
 public:
  COrderInputOCO();

  QWidget* editorOf(PadField field) const override;

 protected:
  void addTo(OrderDraft& order) const override;
  void resetExtras() override;
  void instrumentShown(const CSymbol& symbol) override;
  void instrumentGone() override;
  void sideShown() override;
  void ShowBalances(const CBalanceForNewOrder& balance) override;
  void UpdateSideCaptions() override;

 private:
  void layOut();
  void FillOcoConditionCombo();
  void StepOcoTriggerPrice(bool up);
  void OnOcoTriggerPriceChange();

  QCheckBox* held_;
  TimeInForceFields* timeInForce_;
  QComboBox* condition_;  // follows the side
  const SteppedNumber trigger_;
  CFloatEdit* ocoPrice_;  // follows the trigger
};
