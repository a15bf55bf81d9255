// What the full and the long order pad have beyond the others: every exchange and order type, held and all-or-nothing
// orders, the amount with its fees, the largest quantity, and a panel for orders that wait.
#pragma once

#include "orders/entry/COrderTicketView.h"
#include "orders/entry/TriggerPanel.h"

class CLargePadView : public COrderTicketView {
 public:
  // A pad's description goes on from this one.
  static PadSpec largePad(int title, const SubmitRules& rules);

  void OnApiReply(const CApiReplyData& reply) override;
  QWidget* editorOf(PadField field) const override;
  void refuseField(PadField field, bool select) override;

 protected:
  CLargePadView(const PadSpec& description, TriggerPanel::Kind kind);

  void addTo(OrderDraft& order) const override;
  void resetExtras() override;
  void instrumentShown(const CSymbol& symbol) override;
  void orderTypeShown() override;
  void orderShown(const OrderFillRequest& order) override;
  bool runWord(const QString& word, bool isHeld) override;

  virtual void ToggleConditionPanel(bool shown);

  void RequestMaxBuy();
  void OnMaxBuyRightClick(const QPoint& at);
  QString maxBuyCaption() const;
  void sellAtMost(double holding);
  // The button that a key for the largest quantity presses. Null: none at present.
  virtual QAbstractButton* maximumButton(OrderSide side) const = 0;

  TriggerPanel* panel_;
  QCheckBox* held_;
  QCheckBox* allOrNothing_;
  QLabel* amount_;
  CButtonToolTip* fees_;
  CButtonToolTip* conditions_;

 private:
  void UpdateAonState();
  void UpdateAmount();
  void OnFeeCalculator();
  void setMaximum(double quantity);
};
