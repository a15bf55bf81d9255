#include "orders/entry/BalanceFigures.h"

#include "core/Numbers.h"
#include "model/requests/PadRequests.h"
#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/MaxQuantities.h"
#include "resources/Text.h"

BalanceFigures::BalanceFigures(COrderTicketView& pad)
    : PadPart(pad),
      nominal(pad, Text::Nominal),
      lotSize(pad, Text::LotSize),
      buyingPower(pad, Text::BuyingPower),
      holdings(pad, Text::Holdings),
      cashLedger(pad, Text::CashLedger),
      assetValue(pad, Text::ProjAssetValue) {}

// Also called when all data have been loaded anew after a lost link.
void BalanceFigures::retext() {
  ShowCashBalances();
  ShowStockBalance();
}

void BalanceFigures::cleared() {
  holdings.clear();
  ShowStockBalance();  // shown again when the pad keeps its instrument
}

void BalanceFigures::instrumentShown(const CSymbol& symbol) { lotSize.show(symbol.LotSize, 0); }

void BalanceFigures::instrumentGone() {
  for (PadFigure* figure : {&nominal, &lotSize, &holdings}) figure->clear();
}

void BalanceFigures::ShowPriceInfo(double price) { price != 0 ? nominal.show(price, 3) : nominal.clear(); }

void BalanceFigures::ShowBalances(const CBalanceForNewOrder& balance) {
  holdings.showHolding(pad_, balance, &CInstrumentBalance::Ledger);
  buyingPower.show(balance.AIOBP, 2);
  knownBuyingPower_ = balance.BP;
}

void BalanceFigures::onReply(const CApiReplyData& reply) {
  if (reply.API == u"BUYINGPOWERAIO" && reply.element.is("ANSWER"))
    buyingPower.show(leadingDouble(reply.element.attr("AIOBP")), 2);
}

void BalanceFigures::modelChanged(const ModelChanges& changes) {
  if (!changes.balances) return;
  ShowCashBalances();
  ShowStockBalance();
}

void BalanceFigures::ShowCashBalances() {
  const CAccountType* own = pad_.account();
  const CPortfolio* cash = cashOf(own);
  if (!cash && forgetsUnknown(own)) {
    for (PadFigure* figure : {&buyingPower, &cashLedger, &assetValue}) figure->clear();
    knownBuyingPower_.reset();
  }
  if (!cash) return;
  cashLedger.show(cash->Ledger, 2);
  assetValue.show(cash->PrjNW, 2);
  if (!own->IsRestrictionFlag20Set()) return buyingPower.show(cash->ClientBP, 2);
  // With restriction flag 20, an account has more buying power than its portfolio tells: the server is asked for it.
  if (cash->ClientBP != knownBuyingPower_ &&
      pad_.SendRequest(BuildBuyingPowerAioRequest(own->AccountID, own->AccountType)))
    knownBuyingPower_ = cash->ClientBP;
}

double BalanceFigures::sellable() const {
  return holdingOf(pad_.account(), pad_.symbol()) ? sellableQuantity(pad_.account(), pad_.symbol()) : holdings.number();
}

void BalanceFigures::ShowStockBalance() { holdings.followHolding(pad_, &CInstrumentBalance::Ledger); }
