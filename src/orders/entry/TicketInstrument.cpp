// The order pads' instrument, and the prices and quantities that fit it.
#include <QComboBox>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "model/LotMath.h"
#include "model/requests/Requests.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderTypeBox.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

QString COrderTicketView::GetSymbolText() const { return symbolEdit_->text().trimmed(); }

InstrumentKey COrderTicketView::typedInstrument() const {
  return {GetSymbolText(), exchangeBox_ ? exchangeBox_->currentText() : QStringLiteral("HKG")};
}

void COrderTicketView::OnEnKillfocusEditSymbol() {
  const InstrumentKey typed = InstrumentKey::typed(symbolEdit_->text(), typedInstrument().exchange);
  if (typed.code.isEmpty()) return;
  if (typed.code != symbolEdit_->text()) symbolEdit_->setText(typed.code);
  if (shownSymbol() && InstrumentKey::of(*shownSymbol()) == typed) return reloadSymbol();
  if (ticket_.hasAskedFor(typed)) return;

  // What the user types comes before an order from another window that still waits for its instrument.
  pendingFill_.reset();
  // Until its own price is there, the new instrument must not be bought at the old one's.
  if (shownSymbol() && proposesPrice()) price_.edit->SetValue(0);
  forgetSymbol();
  if (IsRestrictedExchange(typed.exchange)) return showName();

  ticket_.expectProposal(PadField::Quantity);
  if (const CSymbol* symbol = typed.loaded())
    ShowSymbol(*symbol);
  else if (SendRequest(BuildSymbolListSingleRequest(typed.code, typed.exchange)))
    ticket_.setAsked(typed);
  askBalances(typed);
  theApp().ShowSymbolInQuotes(typed.code);
}

void COrderTicketView::askBalances(const InstrumentKey& instrument) {
  const CAccountType* own = account();
  if (!own) return;
  SendRequest(
      BuildBalancesForNewOrdersRequest({own->AccountID, own->AccountType, instrument.exchange, instrument.code}));
  ticket_.expectProposal(PadField::Price);
  ticket_.expectProposal(PadField::OcoPrice);
}

bool COrderTicketView::proposesPrice() const {
  return !isLocked(PadField::Price) && takesPrice() && (spec_.alwaysProposesPrice || !theApp().m_bSilentPadErrors);
}

void COrderTicketView::ShowSymbol(const CSymbol& symbol) {
  if (InstrumentKey::of(symbol) != typedInstrument()) return;
  ticket_.show(symbol);
  showName();
  const bool keepsQuantity =
      theApp().m_mainStorage.options.current().keepQtyChangeSymbol && quantity_.edit->value() != 0;
  if (ticket_.takesProposal(PadField::Quantity) && !isLocked(PadField::Quantity) && !keepsQuantity)
    quantity_.edit->SetValue(symbol.LotSize);
  CheckOrderTypeExchange(symbol);
  instrumentShown(symbol);
}

void COrderTicketView::CheckOrderTypeExchange(const CSymbol& symbol) {
  if (!orderTypeBox_ || orderTypeBox_->exchange() == symbol.Exchange) return;
  unlock(PadField::OrderType);
  resetOrderType();
}

// One that the storage has dropped comes back as the same record, and the fields stay as they are.
void COrderTicketView::reloadSymbol() {
  const CSymbol* symbol = shownSymbol();
  if (symbol && !symbol->isLinked()) SendRequest(BuildSymbolListSingleRequest(symbol->Symbol, symbol->Exchange));
}

// Or that there is no such instrument.
void COrderTicketView::showName() {
  const CSymbol* symbol = shownSymbol();
  if (!symbol) return nameLabel_->setText(theApp().GetText(Text::SymbolNotExist));
  nameLabel_->setText(symbol->GetName().isEmpty() ? symbol->SymbolName : symbol->GetName());
  currencyLabel_->setText(symbol->Currency);
}

void COrderTicketView::forgetSymbol() {
  ticket_.forget();
  nameLabel_->clear();
  currencyLabel_->clear();
  price_.edit->SetTextColor(look::kInk);
  instrumentGone();
}

void COrderTicketView::OnEnKillfocusEditQty() {
  const bool corrects = spec_.correctsLots && theApp().m_mainStorage.options.current().autoCorrectLotSize;
  if (corrects && ticket_.shows(typedInstrument()) && !isLocked(PadField::Quantity))
    quantity_.edit->SetValue(downToWholeLots(quantity_.edit->value(), shownSymbol()->LotSize));
}

void COrderTicketView::OnEnKillfocusEditPrice() {
  if (ticket_.shows(typedInstrument()) && ticket_.knowsNominal()) colourByBand(*price_.edit);
}

void COrderTicketView::colourByBand(CFloatEdit& price) const {
  price.SetTextColor(price.value() == 0 || ticket_.isUsual(price.value()) ? look::kInk : look::kDown);
}

void COrderTicketView::OnRefreshPrice() {
  if (const CSymbol* symbol = shownSymbol())
    SendRequest(BuildMarketPriceQueryRequest(symbol->Symbol, symbol->Exchange));
}

void COrderTicketView::StepPrice(bool up) {
  if (isLocked(PadField::Price) || !takesPrice()) return;
  price_.stepByTick(shownSymbol(), up);
  OnEnKillfocusEditPrice();
}

void COrderTicketView::StepQuantity(bool up) {
  if (isLocked(PadField::Quantity) || !shownSymbol()) return;
  const double quantity = quantity_.edit->value();
  const int lot = shownSymbol()->LotSize;
  quantity_.edit->SetValue(up ? lotUp(quantity, lot) : lotDown(quantity, lot));
  quantity_.edit->selectAll();
}

double COrderTicketView::sellableQuantity() const {
  const CAccountType* own = account();
  const CSymbol* symbol = shownSymbol();
  if (!own || !symbol) return 0;
  const CInstrumentBalance* holding = theApp().m_mainStorage.balances.GetInstrumentBalance(
      own->AccountID, own->AccountType, symbol->Exchange, symbol->Symbol);
  return holding ? std::max(0.0, holding->MaxSellLedger) : 0;
}
