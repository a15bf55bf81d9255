#include "orders/pad/InstrumentPicker.h"

#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "model/requests/Requests.h"
#include "orders/pad/COrderTicketView.h"
#include "resources/Text.h"

InstrumentPicker::InstrumentPicker(COrderTicketView& pad)
    : PadPart(pad), name(new pad::NameLabel(&pad)), currency(new QLabel(&pad)) {
  pad::styleValue(*currency);
}

void InstrumentPicker::accept(const CSymbol& symbol) {
  pad_.noteSeen();
  pad_.ticket().show(symbol);
  isUnknown_ = false;
  showName();
  pad_.tell(&PadPart::instrumentShown, symbol);
}

void InstrumentPicker::forget() {
  pad_.ticket().forget();
  isUnknown_ = false;
  showName();
  pad_.tell(&PadPart::instrumentGone);
}

void InstrumentPicker::showUnknown() {
  isUnknown_ = true;
  showName();
}

void InstrumentPicker::showName() {
  const CSymbol* symbol = pad_.symbol();
  currency->setText(symbol ? symbol->Currency : QString());
  if (symbol)
    name->setText(symbol->GetName().isEmpty() ? symbol->SymbolName : symbol->GetName());
  else
    name->setText(isUnknown_      ? textOf(Text::SymbolNotExist)
                  : isLookingUp() ? textOf(Text::LookingUpSymbol)
                                  : QString());
}

void InstrumentPicker::reload() {
  const CSymbol* symbol = pad_.symbol();
  if (symbol && !symbol->isLinked()) pad_.SendRequest(BuildSymbolListSingleRequest(symbol->Symbol, symbol->Exchange));
}

void InstrumentPicker::retext() {
  showName();
  reload();
}
