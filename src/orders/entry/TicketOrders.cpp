// Orders on their way through a pad: in from other windows, and out to the server.
#include "controls/button/CColorButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "model/requests/Requests.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadQuestions.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

void COrderTicketView::SubmitOrder(OrderSide side) {
  if (submitting_) return;
  submitting_ = true;
  for (const OrderSide button : {BuySide, SellSide}) orderButtons_[button]->setEnabled(false);

  OrderDraft order;
  order.sideChosen = !spec_.choosesSide || this->side().has_value();
  order.side = side;
  order.account = account_;
  order.symbolText = GetSymbolText();
  order.exchangeText = exchangeText();
  order.symbol = symbol_;
  order.orderType = orderTypeBox_ ? orderTypeBox_->code() : QStringLiteral("LL");
  order.price = priceEdit_->value();
  order.quantity = quantityEdit_->value();
  addTo(order);

  PadQuestions questions(*this);
  const OrderTrader who = OrderTrader::current(trader());
  if (const auto record = Submission(*spec_.rules, std::move(order), who, questions).run())
    if (const auto request = createRequest(*record)) {
      awaitsAnswer_ = SendRequest(*request);
      if (!awaitsAnswer_) questions.tellNothingWasSent();
    }

  if (const CChildFrame* frame = GetParentFrame(); frame && frame->isClosed()) return;
  submitting_ = false;
  if (spec_.choosesSide)
    orderButtons_[BuySide]->setEnabled(true);
  else
    enableSides(true, true);
}

void COrderTicketView::FillOrder(const OrderFillRequest& order) {
  if (!spec_.takesOrders) return;
  pendingOrder_.reset();
  if (const CSymbol* symbol = theApp().m_mainStorage.symbols.GetSymbol(order.symbol, order.exchange))
    applyOrder(*symbol, order);
  else if (SendRequest(BuildSymbolListSingleRequest(order.symbol, order.exchange)))
    pendingOrder_ = order;
}

// What the locks leave of an order from another window.
COrderTicketView::Fits COrderTicketView::fitOf(const OrderFillRequest& order) const {
  const bool sameExchange = order.exchange == exchangeText();
  const bool sameSymbol = sameExchange && order.symbol == GetSymbolText();
  if (!exchangeBox_ && !sameExchange) return Fits::Nothing;
  if (!isLocked(PadField::Symbol)) return Fits::New;
  if (sameSymbol) return Fits::Here;
  if (isLocked(PadField::Exchange)) return Fits::ClearsNumbers;
  return sameExchange ? Fits::TypeOnly : Fits::UnlocksAll;
}

void COrderTicketView::applyOrder(const CSymbol& symbol, const OrderFillRequest& order) {
  if (order.isFromHolding && theApp().m_nUserLevel == 2 && theApp().m_mainStorage.options.current().unlockQtySellHold)
    unlock(PadField::Quantity);
  const Fits fits = fitOf(order);
  if (fits == Fits::Nothing) return;
  if (fits == Fits::UnlocksAll) return unlockAll();
  if (fits == Fits::ClearsNumbers || fits == Fits::TypeOnly) {
    if (!isLocked(PadField::Price)) priceEdit_->SetValue(0);
    if (fits == Fits::ClearsNumbers) {
      if (!isLocked(PadField::Quantity)) quantityEdit_->SetValue(0);
      return;
    }
  }
  if (fits == Fits::New) {
    if (!isLocked(PadField::Exchange)) selectExchange(order.exchange);
    forgetSymbol();
    symbolEdit_->setText(symbol.Symbol);
    requested_ = symbol.Symbol;
    showSymbol(symbol, false);
    theApp().ShowSymbolInQuotes(symbol.Symbol);
  }

  if (!isLocked(PadField::Quantity)) quantityEdit_->SetValue(order.quantity > 0 ? order.quantity : symbol.LotSize);
  if (!isLocked(PadField::Side)) chooseSide(order.side);
  if (orderTypeBox_ && !isLocked(PadField::OrderType)) {
    orderTypeBox_->choose(order.orderType.isEmpty() ? QStringLiteral("EL") : order.orderType);
    orderTypeChanged();
  }
  orderShown(order);
  if (fits != Fits::TypeOnly && !isLocked(PadField::Price) && takesPrice()) {
    priceEdit_->SetValue(order.price);
    if (order.price == 0) askBalances(symbol.Symbol, symbol.Exchange);
  }
  focusField(order.quantity != 0 ? PadField::Price : PadField::Quantity, true);
  focusAfterEntry();
}
