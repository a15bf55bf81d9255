// Changes or cancels an order of the global markets. Its quantity can't be raised, and its stop price can't be changed.
#pragma once

#include "orders/change/OrderTermsDialog.h"

class COrderModifyGlobalDlg : public OrderTermsDialog {
  Q_OBJECT
 public:
  COrderModifyGlobalDlg(COrders& order, const OrderChange& change);

  bool takeKey(const QKeyEvent& key) override;

 private:
  QString typeName() const override;
  bool hasValidPricesAndLots(const Terms& wanted) override;
  std::optional<QString> makeRequest(const Terms& wanted) const override;
};
