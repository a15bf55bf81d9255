#include "orders/parts/LocalMaxima.h"

#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadTrace.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/PriceSources.h"
#include "orders/ticket/MaxQuantities.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"

namespace {

constexpr struct {
  const char *buy, *sell;
  int share;
} kMaxWords[] = {{"STLMAXB", "STLMAXS", 1}, {"STL12MAXB", "STL12MAXS", 2}, {"STL14MAXB", "STL14MAXS", 4}};

QString traced(const QString& code, double ratio) { return PadTrace::symbol(code) + PadTrace::number("Ratio", ratio); }

}  // namespace

LocalMaxima::LocalMaxima(COrderTicketView& pad)
    : PadPart(pad),
      byBuyingPower(pad, Text::MaxPowerBuyLabel),
      byCash(pad, Text::MaxCashBuyLabel),
      toSell(pad, Text::MaxSellLabel) {
  for (const auto& words : kMaxWords) {
    pad.keys().on(words.buy, [this, &words] {
      if (pad_.sides().turnTo(BuySide))
        pad_.onceFilled(BuySide, 1.0 / words.share, [this, &words] { MaxBuy(words.share); });
    });
    pad.keys().on(words.sell, [this, &words] {
      if (pad_.sides().turnTo(SellSide))
        pad_.onceFilled(SellSide, 1.0 / words.share, [this, &words] { MaxSell(1.0 / words.share); });
    });
  }
}

void LocalMaxima::instrumentGone() {
  money_.reset();
  isMoneyLost_ = false;
  maximum_.end();
  for (PadFigure* figure : {&byBuyingPower, &byCash, &toSell}) figure->clear();
}

void LocalMaxima::numberChanged(PadField field) {
  if (field == PadField::Price) showPurchases();
  if (field == PadField::Quantity) maximum_.end();
}

// An order that is placed before the answer waits for it: the field still has the old quantity.
void LocalMaxima::addTo(OrderDraft& order) {
  if (maximum_.isOut() && pad_.side() == BuySide) order.awaitShare(BuySide, share_);
}

double LocalMaxima::mostToSell(const OrderDraft& order) const {
  return largestSale(order.awaits.share * sellableQuantity(order.account, order.symbol), *order.symbol);
}

bool LocalMaxima::askMostToBuy(const OrderDraft& order, qintptr tag) {
  return askBalances(pad_, InstrumentKey::of(*order.symbol), tag);
}

double LocalMaxima::mostToBuy(const OrderDraft& order, const CApiReplyData& answer) const {
  return CalculateMaxQty(order, CBalanceForNewOrder::CreateFromXml(answer.element).BP, order.awaits.share);
}

void LocalMaxima::fieldLeft(PadField field) {
  if (field != PadField::Price) return;
  const InstrumentKey typed = pad_.typedInstrument();
  PadTrace trace(pad_, "OnEnSetfocusEditPrice", PadTrace::symbol(typed.code));
  if (typed.code.isEmpty()) return trace.stopEarly();
  askBalances(pad_, typed);
}

// Sends the share as the tag of the request: the answer brings it back.
void LocalMaxima::MaxBuy(qintptr share) {
  const InstrumentKey typed = pad_.typedInstrument();
  if (!pad_.account() || typed.code.isEmpty()) return;
  const QString values = traced(pad_.symbol() ? pad_.symbol()->Symbol : QString(), 1.0 / double(share));
  const PadTrace trace(pad_, "MaxBuy", values);
  PadTrace::note(pad_, "API BALANCESFORNEWORDERS", values);
  share_ = 1.0 / double(share);
  if (askBalances(pad_, typed, share)) maximum_.begin();
}

void LocalMaxima::MaxSell(double ratio) {
  const InstrumentKey typed = pad_.typedInstrument();
  const PadTrace trace(pad_, "MaxSell", traced(typed.code, ratio));
  if (!typed.code.isEmpty() && pad_.symbol())
    fill(largestSale(ratio * sellableQuantity(pad_.account(), pad_.symbol()), *pad_.symbol()), SellSide);
}

void LocalMaxima::fill(double quantity, OrderSide side) {
  platform::noteEntry(pad_.quantity());
  pad_.fields().proposeQuantity(quantity, side);
  pad_.focus().moveTo(PadField::Quantity);
}

void LocalMaxima::onReply(const CApiReplyData& reply) {
  if (reply.API == u"BALANCESFORNEWORDERS" && reply.callerTag) maximum_.end();
  if (!isBalanceOf(pad_, reply)) return;
  const CBalanceForNewOrder balance = CBalanceForNewOrder::CreateFromXml(reply.element);
  reply.callerTag ? fillMaxBuy(balance, 1.0 / double(reply.callerTag)) : ShowBalanceForNewOrder(balance);
}

void LocalMaxima::ShowBalanceForNewOrder(const CBalanceForNewOrder& balance) {
  const PadTrace trace(pad_, "ShowBalanceForNewOrder", PadTrace::symbol(balance.Symbol),
                       PadTrace::number("BP", balance.BP));
  toSell.showHolding(pad_, balance, &CInstrumentBalance::MaxSellLedger);
  money_ = {balance.BP, balance.CashLedger};
  isMoneyLost_ = false;
  showPurchases();
}

void LocalMaxima::showPurchases() {
  if (!money_) return;
  const bool isPriced = pad_.symbol() && pad_.price().value() > 0;
  for (const auto& [figure, amount] : {std::pair(&byBuyingPower, money_->buyingPower), {&byCash, money_->cash}})
    isPriced ? figure->show(CalculateMaxQty(pad_.draft(BuySide), amount, 1), 0) : figure->clear();
}

// Ignores the answer if the pad has turned to selling meanwhile, or another quantity was entered.
void LocalMaxima::fillMaxBuy(const CBalanceForNewOrder& balance, double ratio) {
  const QString values = traced(balance.Symbol, ratio);
  PadTrace::note(pad_, "API BALANCESFORNEWORDERS Reply", values);
  const PadTrace trace(pad_, "ShowBalanceForNewOrder", values, PadTrace::number("BP", balance.BP));
  if (pad_.side() == BuySide && platform::mayRefill(pad_.quantity()))
    fill(CalculateMaxQty(pad_.draft(BuySide), balance.BP, ratio), BuySide);
}

double LocalMaxima::CalculateMaxQty(const OrderDraft& order, double amount, double ratio) const {
  const CSymbol* symbol = order.symbol;
  const CAccountType* account = order.account;
  const double price = order.price;
  if (!symbol || !account || price <= 0) return 0;
  const QString code = PadTrace::symbol(symbol->Symbol);
  const PadTrace trace(pad_, "CalculateMaxQty",
                       code + PadTrace::number("Amount", amount) + PadTrace::number("Ratio", ratio));
  return largestPurchase(moneyFor(*symbol, *account, amount), ratio, price, symbol->LotSize, [&](double quantity) {
    PadTrace::note(pad_, "Loop CalculateMaxQty CalQty", code + QString::asprintf(", Qty=%.0f", quantity));
    return purchaseFees(*account, *symbol, price, quantity);
  });
}

void LocalMaxima::modelChanged(const ModelChanges& changes) {
  if (!changes.balances) return;
  toSell.followHolding(pad_, &CInstrumentBalance::MaxSellLedger);
  followCash();
}

// Follows the cash of the account: when it changes, the figures that the server sent with the price are out of date.
void LocalMaxima::followCash() {
  if (!money_ && !isMoneyLost_) return;
  const CAccountType* own = pad_.account();
  const CPortfolio* cash = cashOf(own);
  if (!cash && forgetsUnknown(own)) {
    isMoneyLost_ = true;
    money_.reset();
    for (PadFigure* figure : {&byBuyingPower, &byCash}) figure->clear();
  }
  if (!cash) return;
  const bool wasLost = std::exchange(isMoneyLost_, false);
  // With this flag, the buying power is more than the portfolio tells, and only the server knows it.
  if (own->IsRestrictionFlag20Set()) return wasLost ? fieldLeft(PadField::Price) : void();
  money_ = {cash->ClientBP, cash->Ledger};
  showPurchases();
}
