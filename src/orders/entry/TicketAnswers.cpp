// What the order pads make of the server's answers. An answer about another instrument than the one on the pad is late,
// and changes nothing.
#include "controls/edit/CFloatEdit.h"
#include "core/AppMessages.h"
#include "core/Numbers.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderReply.h"
#include "orders/ticket/PriceWord.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/ServiceConsent.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

void COrderTicketView::OnApiReply(const CApiReplyData& reply) {
  using Handler = void (COrderTicketView::*)(const CApiReplyData&);
  static const QHash<QString, Handler> handlers{
      {u"SYMBOL_LISTSINGLE"_s, &COrderTicketView::symbolAnswered},
      {u"BALANCESFORNEWORDERS"_s, &COrderTicketView::balancesAnswered},
      {u"SYMBOL_GET_MARKETPRICE"_s, &COrderTicketView::marketPriceAnswered},
      {u"ORDERS_CREATE"_s, &COrderTicketView::orderAnswered},
  };
  if (const Handler handler = handlers.value(reply.API)) (this->*handler)(reply);
}

void COrderTicketView::symbolAnswered(const CApiReplyData& reply) {
  const InstrumentKey asked = InstrumentKey::askedBy(reply);
  const CSymbol* symbol = asked.loaded();
  if (pendingFill_ && asked == InstrumentKey{pendingFill_->symbol, pendingFill_->exchange}) {
    const OrderFillRequest order = *std::exchange(pendingFill_, {});
    if (symbol) ApplyOrderFill(*symbol, order);
  } else if (!ticket_.hasAskedFor(asked)) {
    return;
  } else if (symbol || !reply.element.is("ANSWER")) {
    ticket_.setAsked({});
    if (symbol) ShowSymbol(*symbol);
  } else {
    showName();
  }
}

void COrderTicketView::balancesAnswered(const CApiReplyData& reply) {
  if (reply.element.is("ANSWER") && InstrumentKey::of(reply.element) == typedInstrument())
    ShowBalances(CBalanceForNewOrder::CreateFromXml(reply.element));
}

void COrderTicketView::ShowBalances(const CBalanceForNewOrder& balance) {
  ticket_.setPrices(balance.CurNom, balance.ClosingPrice);
  ShowPriceInfo(balance.CurNom);
  if (!proposesPrice() || !ticket_.takesProposal(PadField::Price)) return;
  price_.edit->SetValue(preferredPrice(balance));
  colourByBand(*price_.edit);
  if (focusWidget() == price_.edit) price_.edit->selectAll();
}

double COrderTicketView::preferredPrice(const CBalanceForNewOrder& balance) {
  const QString& choice = theApp().m_mainStorage.options.current().priceSelect;
  const double price = choice == u"BestBid" ? balance.CurBid : choice == u"BestAsk" ? balance.CurAsk : balance.CurNom;
  return price != 0 ? price : balance.ClosingPrice;
}

void COrderTicketView::marketPriceAnswered(const CApiReplyData& reply) {
  const XmlNode& answer = reply.element;
  const InstrumentKey instrument = InstrumentKey::of(answer);
  if (!answer.is("ANSWER") || instrument != typedInstrument() || !ticket_.shows(instrument)) return;
  const auto number = [&](const char* name) { return leadingDouble(answer.attr(name)); };
  const double nominal = number("Nominal"), closing = number("ClosingPrice");
  ticket_.setPrices(nominal, closing);
  ShowPriceInfo(nominal);

  // Without a key, the user wanted to see a fresh price.
  const auto key = ReadMarketPriceRequest(reply.requestText ? *reply.requestText : QString());
  if (!isLocked(PadField::Price)) {
    const double fresh = nominal != 0 ? nominal : closing;
    price_.edit->SetValue(key ? priceOf(*key, *shownSymbol(), number("Bid"), number("Ask")) : fresh);
    colourByBand(*price_.edit);
    focusField(PadField::Price);
  }
  if (!key || (key->IsSellHold && !takeHolding())) return;
  const OrderSide wanted = key->Side == u"B" ? BuySide : SellSide;
  // The user may have turned the pad to the other side meanwhile, or be confirming another order.
  if (!key->IsSend || submitting_ || (sideBox_ && side() != wanted)) return;
  // As it stands now: the answer to the next key may be next in the queue.
  platform::post(targetId(), WM_APP_PAD_FULL, PlaceDraft, 0, std::make_unique<OrderDraft>(draft(wanted)));
}

// The quantity becomes all that the account can sell. False when that is nothing.
bool COrderTicketView::takeHolding() {
  unlockForHolding();
  if (isLocked(PadField::Quantity)) return true;
  const double sellable = sellableQuantity();
  quantity_.edit->SetValue(sellable);
  if (sellable > 0) return true;
  if (spec_.clearsPriceToo && !isLocked(PadField::Price)) price_.edit->SetValue(0);
  return false;
}

void COrderTicketView::orderAnswered(const CApiReplyData& reply) {
  const OrderReply told = tellOrderReply(reply.element, account(), spec_.tellsOddLotPrice);
  if (!isOpen()) return;
  switch (told) {
    case OrderReply::Accepted:
      ClearPad(true);
      CheckOrderServiceReply(reply.element);
      break;
    case OrderReply::Unknown:
      qWarning() << "The answer to an order is neither yes nor no";
      ClearPad();
      break;
    case OrderReply::PriceRefused:
      refuseField(PadField::Price, true);
      break;
    case OrderReply::Refused:
      quantity_.edit->setFocus();
      quantity_.edit->selectAll();
      break;
    case OrderReply::MarketClosed:
      refocusTimer_.startOnce(500ms, [this] { platform::post(targetId(), WM_APP_PAD_FULL, FocusQuantity); });
      break;
  }
}
