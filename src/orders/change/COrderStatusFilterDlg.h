// Chooses the statuses that the order book's "Custom" tab shows. The choice is kept among the user's settings.
#pragma once

#include "model/records/OrderStatus.h"
#include "shell/views/CApiDialogView.h"

class QCheckBox;

class COrderStatusFilterDlg : public CApiDialogView {
  Q_OBJECT
 public:
  explicit COrderStatusFilterDlg(const OrderStatusFilter& shown);

  const OrderStatusFilter& chosen() const { return chosen_; }

  void OnApiReply(const CApiReplyData& reply) override;

 private:
  void apply();

  std::array<QCheckBox*, std::tuple_size_v<OrderStatusFilter>> boxes_;
  const QString settingName_;
  OrderStatusFilter chosen_;  // as it was when the user applied it
};
