// What a pad knows beside what stands in its fields: its instrument, that instrument's prices, and which answers of the
// server it still waits for.
#pragma once

#include <optional>
#include <set>

#include "model/InstrumentKey.h"
#include "orders/ticket/AwaitedAnswer.h"
#include "orders/ticket/OrderDraft.h"
#include "orders/ticket/ReferenceBand.h"

class OrderTicket {
 public:
  explicit OrderTicket(std::optional<BandRule> band) : band_(std::move(band)) {}

  // The instrument. After a new logon it can't be traded until it has been loaded again.
  const CSymbol* symbol() const { return symbol_; }
  bool shows(const InstrumentKey& instrument) const;  // and it can be traded
  void show(const CSymbol& symbol);
  void forget();
  // The code that the server has been asked for, until its answer is there, however late.
  bool hasAskedFor(const InstrumentKey& instrument) const { return asked_ == instrument; }
  bool isLookingUp(const InstrumentKey& instrument) const { return asked_ == instrument && lookUp_.isOut(); }
  void setAsked(const InstrumentKey& instrument);
  void setAnswered() { asked_.reset(); }
  // A code that does not exist, or can't be traded here. It is not looked up again.
  bool isUnavailable(const InstrumentKey& instrument) const { return unavailable_ == instrument; }
  void setUnavailable(const InstrumentKey& instrument);

  void setPrices(double nominal, double closing);
  double latestPrice() const { return nominal_ != 0 ? nominal_ : closing_; }
  // A sentence for a price that is far from the market's. Empty for any other, and for none.
  QString whyUnusual(double price) const;

  // Lets an answer fill in the field until the user changes it. Later, the answer would replace a number that is half
  // typed.
  void expectProposal(PadField field) { untouched_.insert(field); }
  void fieldChanged(PadField field) { untouched_.erase(field); }
  bool takesProposal(PadField field) const { return untouched_.contains(field); }

  // The answer with the market's price. Until it is there, an order would take whatever stands in the field.
  AwaitedAnswer marketPrice;
  bool awaitsPrice() const { return takesProposal(PadField::Price) && marketPrice.isOut(); }

 private:
  std::optional<BandRule> band_;
  const CSymbol* symbol_ = nullptr;
  std::optional<InstrumentKey> asked_, unavailable_;
  AwaitedAnswer lookUp_;
  double nominal_ = 0;
  double closing_ = 0;
  std::set<PadField> untouched_;
};
