// An order with a second price: once the market has reached the trigger, the order moves there.
#pragma once

#include "orders/entry/COrderTicketView.h"

class TimeInForceFields;

class COrderInputOCO : public COrderTicketView {
 public:
  COrderInputOCO();

  void focusField(PadField field, bool select) override;

 protected:
  void addTo(OrderDraft& order) const override;
  std::optional<QString> createRequest(const OrderRequestRecord& order) override { return CreateOCOOrder(order); }
  void resetExtras() override;
  void instrumentShown(const CSymbol& symbol) override;
  void sideChosen(std::optional<OrderSide> side) override;
  void balancesKnown(const CBalanceForNewOrder& balance) override;
  bool stepExtra(bool up) override;

 private:
  void layOut();
  void stepTrigger(bool up);

  QCheckBox* held_;
  TimeInForceFields* timeInForce_;
  QLabel* conditionLabel_;
  QComboBox* condition_;  // follows the side
  QLabel* triggerLabel_;
  StepButton* down_;
  CFloatEdit* trigger_;
  StepButton* up_;
  QLabel* priceLabel_;
  CFloatEdit* price_;  // follows the trigger
};
