// The order pads' instrument, and the prices and quantities that fit it.
#include <QLabel>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "look/Look.h"
#include "model/requests/Requests.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/ticket/LotMath.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kCodeLength = 5;  // of Hong Kong's instruments

bool isRestricted(const QString& exchange) {
  for (const CUserRestrictedExchange* restricted : theApp().m_mainStorage.accounts.GetRestrictedExchanges())
    if (restricted->Exchange == exchange) return true;
  return false;
}

}  // namespace

QString COrderTicketView::GetSymbolText() const { return symbolEdit_->text().trimmed(); }

void COrderTicketView::symbolLeft() {
  QString code = GetSymbolText();
  if (code.isEmpty()) return;
  const QString exchange = exchangeText();
  if (exchange == u"HKG" && code.size() < kCodeLength) {
    code = code.rightJustified(kCodeLength, u'0');
    symbolEdit_->setText(code);
  }
  if (symbol_ ? symbol_->Symbol == code && symbol_->Exchange == exchange : requested_ == code) return;

  // What the user types comes before an order from another window that still waits for its instrument.
  pendingOrder_.reset();
  forgetSymbol();
  if (isRestricted(exchange)) {
    nameLabel_->setText(theApp().GetText(104125));
    return;
  }
  requested_ = code;
  if (const CSymbol* symbol = theApp().m_mainStorage.symbols.GetSymbol(code, exchange))
    showSymbol(*symbol, true);
  else if (!SendRequest(BuildSymbolListSingleRequest(code, exchange)))
    requested_.clear();
  askBalances(code, exchange);
  theApp().ShowSymbolInQuotes(code);
}

void COrderTicketView::askBalances(const QString& code, const QString& exchange) {
  if (account_)
    SendRequest(BuildBalancesForNewOrdersRequest({account_->AccountID, account_->AccountType, exchange, code}));
}

void COrderTicketView::showSymbol(const CSymbol& symbol, bool presetQuantity) {
  if (symbol.Symbol.isEmpty() && !symbol_) {
    nameLabel_->setText(theApp().GetText(104125));
    currencyLabel_->clear();
    return;
  }
  if (symbol.Symbol != GetSymbolText() || symbol.Exchange != exchangeText()) return;
  symbol_ = &symbol;
  nameLabel_->setText(symbol.GetName().isEmpty() ? symbol.SymbolName : symbol.GetName());
  currencyLabel_->setText(symbol.Currency);
  const bool keepsQuantity =
      theApp().m_mainStorage.options.current().keepQtyChangeSymbol && quantityEdit_->value() != 0;
  if (presetQuantity && !isLocked(PadField::Quantity) && !keepsQuantity) quantityEdit_->SetValue(symbol.LotSize);
  if (orderTypeBox_ && orderTypeBox_->exchange() != symbol.Exchange) {
    fillOrderTypes();
    unlock(PadField::OrderType);
    orderTypeChanged();
  }
  instrumentShown(symbol);
}

void COrderTicketView::forgetSymbol() {
  symbol_ = nullptr;
  requested_.clear();
  nameLabel_->clear();
  currencyLabel_->clear();
  instrumentGone();
}

void COrderTicketView::quantityLeft() {
  const bool isShown = symbol_ && symbol_->Symbol == GetSymbolText();
  if (isShown && !isLocked(PadField::Quantity) && theApp().m_mainStorage.options.current().autoCorrectLotSize)
    quantityEdit_->SetValue(downToWholeLots(quantityEdit_->value(), symbol_->LotSize));
}

void COrderTicketView::colourPrice() {
  if (!symbol_ || symbol_->Symbol != GetSymbolText()) return;
  const ReferenceBand band(*symbol_, nominal_, closing_, spec_.band);
  priceEdit_->SetTextColor(band.contains(priceEdit_->value()) ? look::kInk : look::kDown);
}

void COrderTicketView::refreshPrice() {
  if (symbol_) SendRequest(BuildMarketPriceQueryRequest(symbol_->Symbol, symbol_->Exchange));
}

void COrderTicketView::StepPrice(bool up) {
  if (isLocked(PadField::Price) || !takesPrice() || !symbol_) return;
  const double price = up ? symbol_->TickUp(priceEdit_->value(), 1) : symbol_->TickDown(priceEdit_->value(), 1);
  if (price > 0) priceEdit_->SetValue(price);
  priceEdit_->selectAll();
}

void COrderTicketView::StepQuantity(bool up) {
  if (isLocked(PadField::Quantity) || !symbol_) return;
  const double quantity = quantityEdit_->value();
  quantityEdit_->SetValue(up ? lotUp(quantity, symbol_->LotSize) : lotDown(quantity, symbol_->LotSize));
  quantityEdit_->selectAll();
}

void COrderTicketView::askMaximum() {
  if (!account_ || GetSymbolText().isEmpty() || exchangeText().isEmpty()) return;
  const double price = priceEdit_->value();
  SendRequest(
      BuildOrdersMaxQtyToBuyRequest({.AccountID = account_->AccountID,
                                     .AccountType = account_->AccountType,
                                     .Exchange = exchangeText(),
                                     .Symbol = GetSymbolText(),
                                     .OrderType = price > 0 || !orderTypeBox_ ? QString() : orderTypeBox_->code(),
                                     .price = price,
                                     .ratio = maxBuyRatio_}));
}

void COrderTicketView::setMaximum(double quantity) {
  if (theApp().m_mainStorage.options.current().unlockQtyMaxBuySell) unlock(PadField::Quantity);
  quantityEdit_->SetValue(quantity);
  focusAfterEntry(true);
}
