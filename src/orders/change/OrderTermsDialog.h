// Changes an order's price and quantity, or asks before it is cancelled. Each zone's dialog adds its further rows, its
// checks, its request and its keys.
#pragma once

#include <vector>

#include "orders/change/Dialogs.h"
#include "orders/change/OrderDialog.h"

class OrderTermsDialog : public OrderDialog {
  Q_OBJECT

 protected:
  // The values of an order that can be changed.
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
    double offered;  // the value that the dialog has put into the field
  };

  // Adds the rows of price and quantity, unless the order is to be cancelled.
  OrderTermsDialog(COrders& order, const OrderChange& change, int priceDecimals, bool mayIncrease);
  StepField* addRow(Term term, const QString& now, int wanted, int decimals, StepField::Step step);
  // For an order of two legs, of which one ends the other: adds the prices of the second.
  void addOtherLegRows(StepField::Step priceStep);
  // Call this at the end of the constructor.
  void begin(const OrderChange& change);

  virtual QString typeName() const = 0;
  virtual std::vector<OrderFact> facts() const;
  virtual void LockPriceFields(bool locked);
  // Called when something has changed and the quantity is allowed. Tells the first fault.
  virtual bool hasValidPricesAndLots(const Terms& wanted) = 0;
  virtual std::optional<QString> makeRequest(const Terms& wanted) const = 0;

  bool isCancellation() const { return rows_.empty(); }
  bool isOnTick(double price) const;
  bool isInLots(double quantity) const;
  // The prices of the other leg for the request: both when one has changed, else none.
  struct OtherLegTexts {
    QString price, triggerPrice;
  };
  OtherLegTexts otherLegTexts(const Terms& wanted) const;

  const int priceDecimals_;
  std::vector<Row> rows_;
  StepField* price_ = nullptr;  // null for a cancellation, like all fields
  StepField* quantity_ = nullptr;
  StepField* openedFor_ = nullptr;        // price or quantity; null when the order has no price to change
  StepField* ocoTriggerPrice_ = nullptr;  // null unless the order has two legs
  StepField* ocoPrice_ = nullptr;

 private:
  void FillFromOrder() override;
  void followOrder();
  bool isPossible() const override;
  void OnConfirm() override;

  void propose(const OrderChange& change);
  bool isFaultless(const Terms& wanted);
  double StepQuantity(double quantity, bool up) const;
  Terms terms() const;
  Terms termsToCome() const;
  Terms wanted() const;

  const bool mayIncrease_;
};
