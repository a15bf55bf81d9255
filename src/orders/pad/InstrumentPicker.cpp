#include "orders/pad/InstrumentPicker.h"

#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "model/requests/Requests.h"
#include "orders/pad/COrderTicketView.h"
#include "resources/Text.h"
#include "shell/views/ErrorLine.h"

InstrumentPicker::InstrumentPicker(COrderTicketView& pad)
    : PadPart(pad), name(new pad::NameLabel(&pad)), currency(new QLabel(&pad)), spokenRefusal_(new ErrorLine) {
  pad::styleValue(*currency);
  spokenRefusal_->standUnseenIn(pad);
}

void InstrumentPicker::accept(const CSymbol& symbol) {
  pad_.noteSeen();
  pad_.ticket().show(symbol);
  unknown_.reset();
  showName();
  pad_.tell(&PadPart::instrumentShown, symbol);
}

void InstrumentPicker::forget() {
  pad_.ticket().forget();
  unknown_.reset();
  showName();
  pad_.tell(&PadPart::instrumentGone);
}

void InstrumentPicker::showUnknown() {
  unknown_ = pad_.typedInstrument();
  showName();
}

void InstrumentPicker::showName() {
  const CSymbol* symbol = pad_.symbol();
  currency->setText(symbol ? symbol->Currency : QString());
  if (symbol) return label(symbol->GetName().isEmpty() ? symbol->SymbolName : symbol->GetName());
  if (unknown_ == pad_.typedInstrument()) return label(textOf(Text::SymbolNotExist), true);
  label(isLookingUp() ? textOf(Text::LookingUpSymbol) : QString());
}

void InstrumentPicker::label(const QString& text, bool isRefusal) {
  name->setText(text);
  spokenRefusal_->say(isRefusal ? text : QString());
  look::setTextColour(*name, isRefusal ? look::kError : look::kInk);
  look::setInvalid(*pad_.editorOf(PadField::Symbol), isRefusal);
}

void InstrumentPicker::reload() {
  const CSymbol* symbol = pad_.symbol();
  if (symbol && !symbol->isLinked()) pad_.SendRequest(BuildSymbolListSingleRequest(symbol->Symbol, symbol->Exchange));
}

void InstrumentPicker::retext() {
  showName();
  reload();
}
