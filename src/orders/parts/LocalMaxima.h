// The largest quantities that buying power, cash and holding allow, worked out here with the fees: as three figures,
// and as keys that put all, half or a quarter of them into the quantity.
#pragma once

#include <optional>

#include "orders/pad/PadFigure.h"
#include "orders/pad/PadPart.h"
#include "orders/parts/LargestQuantity.h"
#include "orders/ticket/AwaitedAnswer.h"

class LocalMaxima : public PadPart, public LargestQuantity {
 public:
  explicit LocalMaxima(COrderTicketView& pad);

  double mostToSell(const OrderDraft& order) const override;
  bool askMostToBuy(const OrderDraft& order, qintptr tag) override;
  double mostToBuy(const OrderDraft& order, const CApiReplyData& answer) const override;

  PadFigure byBuyingPower, byCash, toSell;

 private:
  void cleared() override { instrumentGone(); }
  void instrumentGone() override;
  void instrumentShown(const CSymbol&) override { showPurchases(); }
  void priceHandedIn() override { maximum_.end(); }  // the quantity in the pad now counts
  void linkLost() override { maximum_.end(); }
  void addTo(OrderDraft& order) override;
  void numberChanged(PadField field) override;
  void fieldLeft(PadField field) override;
  void orderHandedIn(const OrderFillRequest&) override { fieldLeft(PadField::Price); }
  void onReply(const CApiReplyData& reply) override;
  void modelChanged(const ModelChanges& changes) override;

  void MaxBuy(qintptr share);  // 2: half of the largest quantity
  void MaxSell(double ratio);
  void ShowBalanceForNewOrder(const CBalanceForNewOrder& balance);
  void followCash();
  void showPurchases();
  void fillMaxBuy(const CBalanceForNewOrder& balance, double ratio);
  double CalculateMaxQty(const OrderDraft& order, double amount, double ratio) const;
  void fill(double quantity, OrderSide side);

  struct Money {
    double buyingPower, cash;
  };
  std::optional<Money> money_;  // the latest from the server, while its figures are shown
  bool isMoneyLost_ = false;    // the figures are empty until the cash has been loaded anew
  AwaitedAnswer maximum_;       // to the key that fills in the largest quantity
  double share_ = 1;            // the share of it that the key stands for
};
