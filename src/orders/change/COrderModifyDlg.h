// Changes or cancels an order of Hong Kong, which may have a trigger. The user's own hotkeys work in it.
#pragma once

#include "orders/change/OrderTermsDialog.h"
#include "orders/ticket/OrderDraft.h"

class COrderModifyDlg : public OrderTermsDialog {
  Q_OBJECT
 public:
  COrderModifyDlg(COrders& order, const OrderChange& change);

  bool wantsKey(const QKeyEvent& key) const override;
  bool takeKey(const QKeyEvent& key) override;
  bool repeatsKey(const QKeyEvent& key) const override;

 private:
  void addTriggerRow();
  void OnOcoTriggerChanged();

  QString typeName() const override;
  std::vector<OrderFact> facts() const override;
  void LockPriceFields(bool locked) override;
  bool hasValidPricesAndLots(const Terms& wanted) override;
  std::optional<QString> makeRequest(const Terms& wanted) const override;

  void DispatchHotkey(const QString& word);
  const CSymbol* triggerSymbol() const;

  const TriggerTarget target_;
  const int triggerDecimals_;
  StepField* triggerPrice_ = nullptr;  // only of an order with a trigger
};
