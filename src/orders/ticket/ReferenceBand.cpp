#include "orders/ticket/ReferenceBand.h"

#include "model/records/CSymbol.h"

ReferenceBand::ReferenceBand(const CSymbol& symbol, double nominal, double closing, const BandRule& rule) {
  if (rule.percentExchanges.contains(symbol.Exchange)) {
    known_ = closing > 0;
    low_ = closing * (100 - rule.percent) / 100;
    high_ = closing * (100 + rule.percent) / 100;
    return;
  }
  const double reference = nominal != 0 ? nominal : closing;
  known_ = reference > 0;
  low_ = symbol.TickDown(reference, rule.ticks);
  high_ = symbol.TickUp(reference, rule.ticks);
}
