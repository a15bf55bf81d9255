// The order book of the global markets.
#pragma once

#include "orders/book/OrderBookView.h"

class COrderBookGlobalView : public OrderBookView {
  Q_OBJECT

 public:
  COrderBookGlobalView();

  void OnApiReply(const CApiReplyData& reply) override;

 private:
  void SetUpColumns() override;
  void hide(const std::vector<COrders*>& orders, bool hidden) override;
};
