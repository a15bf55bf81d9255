#include "orders/ticket/OrderTicket.h"

#include "model/records/CSymbol.h"

bool OrderTicket::shows(const InstrumentKey& instrument) const {
  return symbol_ && symbol_->isLinked() && InstrumentKey::of(*symbol_) == instrument;
}

void OrderTicket::show(const CSymbol& symbol) {
  symbol_ = &symbol;
  setAnswered();
}

void OrderTicket::setAsked(const InstrumentKey& instrument) {
  asked_ = instrument;
  lookUp_.begin();
}

void OrderTicket::setUnavailable(const InstrumentKey& instrument) {
  setAnswered();
  unavailable_ = instrument;
}

void OrderTicket::forget() {
  symbol_ = nullptr;
  unavailable_.reset();
  setAnswered();
  untouched_.clear();
  marketPrice.end();
  setPrices(0, 0);
}

void OrderTicket::setPrices(double nominal, double closing) {
  nominal_ = nominal;
  closing_ = closing;
}

QString OrderTicket::whyUnusual(double price) const {
  if (!symbol_ || !band_ || price == 0) return {};
  const ReferenceBand usual(*symbol_, nominal_, closing_, *band_);
  return usual.contains(price) ? QString() : usual.distance();
}
