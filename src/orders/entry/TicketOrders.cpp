// Orders on their way through a pad: in from other windows, and out to the server.
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "model/requests/Requests.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderButton.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadQuestions.h"
#include "orders/ticket/FillRules.h"
#include "shell/app/CHalvexClientApp.h"

OrderDraft COrderTicketView::draft(OrderSide side) const {
  const InstrumentKey typed = typedInstrument();
  OrderDraft order;
  order.sideChosen = !spec_.choosesSide || this->side().has_value();
  order.side = side;
  order.account = account();
  order.symbolText = typed.code;
  order.exchangeText = typed.exchange;
  order.symbol = shownSymbol();
  order.orderType = orderTypeBox_ ? orderTypeBox_->code() : QStringLiteral("EL");
  order.price = price_.edit->value();
  order.quantity = quantity_.edit->value();
  addTo(order);
  return order;
}

void COrderTicketView::SubmitOrder(OrderSide side) { place(draft(side)); }

// The same order once more, though the answer to the first may have cleared the pad between the two clicks.
void COrderTicketView::OnOrderButtonDoubleClick() {
  if (const auto first = justPlaced_; first && theApp().m_mainStorage.options.current().dblClickDblOrder) place(*first);
}

void COrderTicketView::place(const OrderDraft& order) {
  if (submitting_) return;
  justPlaced_.reset();
  unmarkRefused();
  PadQuestions questions(*this);
  // From a lost link until everything has been loaded again, ticks and fees are not known.
  const auto isStale = [&order] { return order.symbol && !order.symbol->isLinked(); };
  if (isStale()) return questions.tellNothingWasSent();

  submitting_ = true;
  for (OrderButton* button : orderButtons_) button->setEnabled(false);
  const OrderTrader who = OrderTrader::current(trader());
  const auto record = Submission(*spec_.rules, order, who, questions).run();
  if (const auto request = !record                   ? std::nullopt
                           : record->oneCancelsOther ? CreateOCOOrder(*record)
                                                     : CreateOrder(*record)) {
    if (isStale())
      questions.tellNothingWasSent();
    else if (orders_.send(*request))
      justPlaced_ = order;
  }
  submitting_ = false;
  enableSides(true, true);
}

void COrderTicketView::FillOrder(const OrderFillRequest& order) {
  if (!spec_.takesOrders) return;
  pendingFill_.reset();
  if (const CSymbol* symbol = InstrumentKey{order.symbol, order.exchange}.loaded())
    ApplyOrderFill(*symbol, order);
  else if (SendRequest(BuildSymbolListSingleRequest(order.symbol, order.exchange)))
    pendingFill_ = order;
}

void COrderTicketView::unlockForHolding() {
  if (theApp().m_nUserLevel == 2 && theApp().m_mainStorage.options.current().unlockQtySellHold)
    unlock(PadField::Quantity);
}

void COrderTicketView::ApplyOrderFill(const CSymbol& symbol, const OrderFillRequest& order) {
  const InstrumentKey instrument = InstrumentKey::of(symbol);
  if (!exchangeBox_ && instrument.exchange != typedInstrument().exchange) return;
  if (order.isFromHolding) unlockForHolding();
  const auto set = [this](PadField field, double value) {
    if (!isLocked(field)) fields_.at(field).number->edit->SetValue(value);
  };

  const FillFit fit = fitOf(instrument, typedInstrument(), isLocked(PadField::Symbol), isLocked(PadField::Exchange));
  if (fit == FillFit::UnlocksAll) return UnlockAll();
  if (fit == FillFit::ClearsNumbers) {
    set(PadField::Price, 0);
    return set(PadField::Quantity, 0);
  }
  if (fit == FillFit::Whole) {
    if (!isLocked(PadField::Exchange)) selectExchange(instrument.exchange);
    forgetSymbol();
    symbolEdit_->setText(instrument.code);
    ShowSymbol(symbol);
    theApp().ShowSymbolInQuotes(instrument.code);
  }

  set(PadField::Quantity, order.quantity > 0 ? order.quantity : symbol.LotSize);
  if (!isLocked(PadField::Side)) chooseSide(order.side);
  if (orderTypeBox_ && !isLocked(PadField::OrderType)) {
    orderTypeBox_->choose(order.orderType.isEmpty() ? QStringLiteral("EL") : order.orderType);
    OnOrderTypeChanged();
  }
  const bool takesItsPrice = fit != FillFit::WithoutPrice && takesPrice();
  set(PadField::Price, takesItsPrice ? order.price : 0);
  if (takesItsPrice && order.price == 0 && !isLocked(PadField::Price)) askBalances(instrument);
  orderShown(order);
  focusField(order.quantity != 0 ? PadField::Price : PadField::Quantity);
  FocusAfterEntry();
}
