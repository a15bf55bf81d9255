// The order pad that lies in one long row. The side is chosen in a list.
#pragma once

#include "orders/entry/COrderTicketView.h"

class CColorStatic;
class TriggerPanel;

class COrderInputLongHKG : public COrderTicketView {
 public:
  COrderInputLongHKG();

  void focusField(PadField field, bool select) override;

 protected:
  void addTo(OrderDraft& order) const override;
  void resetExtras() override;
  void instrumentShown(const CSymbol& symbol) override;
  void orderTypeShown() override;
  void sideChosen(std::optional<OrderSide> side) override;
  void orderShown(const OrderFillRequest& order) override;
  void amountChanged() override;
  bool stepExtra(bool up) override;
  bool runWord(const QString& word) override;

 private:
  void layOut();
  void showPanel(bool shown);
  void takeMaximum();

  TriggerPanel* panel_;
  QLabel* amountLabel_;
  CColorStatic* amount_;
  QCheckBox* held_;
  QCheckBox* allOrNothing_;
  CButtonToolTip* fees_;
  CButtonToolTip* maximum_;
  CButtonToolTip* conditions_;
};
