// Changes an order's price, quantity and trigger, or asks before it is cancelled.
#pragma once

#include <vector>

#include "orders/change/Dialogs.h"
#include "orders/change/OrderDialog.h"
#include "orders/ticket/OrderDraft.h"

class COrderModifyDlg : public OrderDialog {
  Q_OBJECT
 public:
  COrderModifyDlg(COrders& order, const OrderChange& change);

  bool wantsKey(const QKeyEvent& key) const override;
  bool takeKey(const QKeyEvent& key) override;

 private:
  // What can be changed of an order.
  struct Terms {
    double price = 0, quantity = 0, triggerPrice = 0, ocoTriggerPrice = 0, ocoPrice = 0;
    friend bool operator==(const Terms&, const Terms&) = default;
  };
  using Term = double Terms::*;
  struct Row {
    Term term;
    QLabel* now;
    StepField* wanted;
    int decimals;
  };

  void layOut();
  StepField* addRow(Term term, const QString& now, int wanted, int decimals, StepField::Step step);
  void propose(const OrderChange& change);
  void OnOcoTriggerChanged();

  void FillFromOrder() override;
  std::vector<OrderFact> facts() const;
  void LockPriceFields(bool locked);
  bool isPossible() const override { return order_.*allows_; }

  void OnConfirm() override;
  bool isFaultless(const Terms& wanted);
  std::optional<QString> makeRequest(const Terms& wanted) const;
  void focusAfterRefusal() override;

  double StepQuantity(double quantity, bool up) const;
  void DispatchHotkey(const QString& word);

  Terms terms() const;
  Terms wanted() const;
  const CSymbol* triggerSymbol() const;

  bool COrders::*const allows_;  // the change, or the end of it
  const TriggerTarget target_;
  const int triggerDecimals_;
  const bool mayIncrease_;
  std::vector<Row> rows_;
  StepField* price_ = nullptr;  // no fields when it is cancelled
  StepField* quantity_ = nullptr;
  StepField* triggerPrice_ = nullptr;     // only of an order with a trigger
  StepField* ocoTriggerPrice_ = nullptr;  // only of one leg of two
  StepField* ocoPrice_ = nullptr;
};
