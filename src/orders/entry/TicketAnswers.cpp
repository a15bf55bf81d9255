// What the order pads make of the server's answers. An answer about another instrument than the one on the pad is late,
// and changes nothing.
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "core/AppMessages.h"
#include "core/Numbers.h"
#include "look/Look.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderReply.h"
#include "orders/ticket/PriceWord.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/ServiceConsent.h"

void COrderTicketView::OnApiReply(const CApiReplyData& reply) {
  using Handler = void (COrderTicketView::*)(const CApiReplyData&);
  static const QHash<QString, Handler> handlers{
      {QStringLiteral("SYMBOL_LISTSINGLE"), &COrderTicketView::symbolAnswered},
      {QStringLiteral("BALANCESFORNEWORDERS"), &COrderTicketView::balancesAnswered},
      {QStringLiteral("SYMBOL_GET_MARKETPRICE"), &COrderTicketView::marketPriceAnswered},
      {QStringLiteral("ORDERS_MAXQTYTOBUY"), &COrderTicketView::maximumAnswered},
      {QStringLiteral("ORDERS_CREATE"), &COrderTicketView::orderAnswered},
  };
  if (const Handler handler = handlers.value(reply.API)) (this->*handler)(reply);
}

bool COrderTicketView::isFor(const XmlNode& element) const {
  return element.attr("Symbol") == GetSymbolText() && element.attr("Exchange") == exchangeText();
}

void COrderTicketView::symbolAnswered(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWER")) return;
  const QString code = reply.element.attr("Symbol");
  const CSymbol* symbol = theApp().m_mainStorage.symbols.GetSymbol(code, reply.element.attr("Exchange"));
  if (pendingOrder_) {
    const OrderFillRequest order = *std::exchange(pendingOrder_, {});
    if (symbol && order.symbol == code) applyOrder(*symbol, order);
  } else if (symbol) {
    showSymbol(*symbol, true);
  } else if (code.isEmpty() && !symbol_ && !requested_.isEmpty()) {
    nameLabel_->setText(theApp().GetText(104125));
  }
}

void COrderTicketView::balancesAnswered(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWER") || !isFor(reply.element)) return;
  const auto balance = CBalanceForNewOrder::CreateFromXml(reply.element);
  nominal_ = balance.CurNom;
  closing_ = balance.ClosingPrice;
  balancesKnown(balance);
  pricesKnown(balance.CurNom, balance.CurBid, balance.CurAsk);
  if (isLocked(PadField::Price) || !takesPrice()) return;
  if (!theApp().m_bSilentPadErrors) priceEdit_->SetValue(preferredPrice(balance));
  colourPrice();
  priceEdit_->selectAll();
}

double COrderTicketView::preferredPrice(const CBalanceForNewOrder& balance) {
  const QString& choice = theApp().m_mainStorage.options.current().priceSelect;
  const double price = choice == u"BestBid" ? balance.CurBid : choice == u"BestAsk" ? balance.CurAsk : balance.CurNom;
  return price != 0 ? price : balance.ClosingPrice;
}

void COrderTicketView::marketPriceAnswered(const CApiReplyData& reply) {
  const XmlNode& answer = reply.element;
  if (!answer.is("ANSWER") || !isFor(answer)) return;
  const auto number = [&](const char* name) { return leadingDouble(answer.attr(name)); };
  const double bid = number("Bid"), ask = number("Ask");
  nominal_ = number("Nominal");
  closing_ = number("ClosingPrice");
  pricesKnown(nominal_, bid, ask);
  const bool mayChange = !isLocked(PadField::Price);

  const auto key = ReadMarketPriceRequest(reply.requestText ? *reply.requestText : QString());
  if (!key) {  // the user wanted to see a fresh price
    if (!mayChange) return;
    priceEdit_->SetValue(nominal_ != 0 ? nominal_ : closing_);
    colourPrice();
    focusField(PadField::Price, true);
    return;
  }
  if (!symbol_) return;
  if (mayChange) {
    priceEdit_->SetValue(priceOf(*key, *symbol_, bid, ask));
    colourPrice();
    focusField(PadField::Price, true);
  }
  if (key->IsSellHold && !takeHolding()) return;
  // The user may have turned the pad to the other side while the price was on its way.
  const OrderSide wanted = key->Side == u"B" ? BuySide : SellSide;
  if (key->IsSend && isEnabled(wanted)) platform::post(targetId(), WM_APP_PAD_FULL, wanted);
}

// The quantity becomes all that the account can sell. False when that is nothing.
bool COrderTicketView::takeHolding() {
  if (theApp().m_mainStorage.options.current().unlockQtySellHold && theApp().m_nUserLevel == 2)
    unlock(PadField::Quantity);
  if (isLocked(PadField::Quantity)) return true;
  const double sellable = sellableQuantity();
  quantityEdit_->SetValue(sellable);
  if (sellable > 0) return true;
  if (spec_.clearsPriceToo && !isLocked(PadField::Price)) priceEdit_->SetValue(0);
  return false;
}

double COrderTicketView::sellableQuantity() const {
  if (!account_ || !symbol_) return 0;
  const CInstrumentBalance* holding = theApp().m_mainStorage.balances.GetInstrumentBalance(
      account_->AccountID, account_->AccountType, symbol_->Exchange, symbol_->Symbol);
  return holding ? std::max(0.0, holding->MaxSellLedger) : 0;
}

void COrderTicketView::maximumAnswered(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWER") || !reply.requestText || !isFor(XmlNode::parse(*reply.requestText))) return;
  setMaximum(leadingDouble(reply.element.attr("MaxQty")));
}

// Nobody knows what has become of the order: the user must look before he places it again.
void COrderTicketView::linkLost() {
  if (std::exchange(awaitsAnswer_, false)) CAlertDlg::Show(200304);
}

void COrderTicketView::orderAnswered(const CApiReplyData& reply) {
  awaitsAnswer_ = false;
  switch (tellOrderReply(reply.element, account_, spec_.tellsOddLotPrice)) {
    case OrderReply::Accepted:
      ClearPad(true);
      CheckOrderServiceReply(reply.element);
      break;
    case OrderReply::Unknown:
      ClearPad();
      break;
    case OrderReply::PriceRefused:
      focusField(PadField::Price, true);
      break;
    case OrderReply::Refused:
      focusField(PadField::Quantity, true);
      break;
    case OrderReply::MarketClosed:
      refocusTimer_.startOnce(std::chrono::milliseconds(500),
                              [this] { platform::post(targetId(), WM_APP_PAD_FULL, FocusQuantity); });
      break;
  }
}
