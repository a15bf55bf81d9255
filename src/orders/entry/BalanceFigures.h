// What the full pad tells of the instrument and of the account.
#pragma once

#include "orders/pad/PadFigure.h"
#include "orders/pad/PadPart.h"

class BalanceFigures : public PadPart {
 public:
  explicit BalanceFigures(COrderTicketView& pad);

  double sellable() const;  // what is held, without what a waiting sale has taken

  PadFigure nominal, lotSize, buyingPower, holdings, cashLedger, assetValue;

 private:
  void retext() override;
  void cleared() override;
  void instrumentShown(const CSymbol& symbol) override;
  void instrumentGone() override;
  void orderHandedIn(const OrderFillRequest&) override { ShowStockBalance(); }
  void nominalArrived(double price) override { ShowPriceInfo(price); }
  void balancesArrived(const CBalanceForNewOrder& balance) override { ShowBalances(balance); }
  void onReply(const CApiReplyData& reply) override;
  void linkLost() override { knownBuyingPower_.reset(); }  // its answer may be lost: asks again
  void modelChanged(const ModelChanges& changes) override;
  void ShowPriceInfo(double price);
  void ShowBalances(const CBalanceForNewOrder& balance);
  void ShowCashBalances();
  void ShowStockBalance();

  std::optional<double> knownBuyingPower_;  // the portfolio's, as it was when the server was last asked
};
