#include "orders/ticket/ReferenceBand.h"

#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "resources/Text.h"

namespace {

QString moreThan(int textId, double count) {
  return QString(textOf(textId)).replace(QLatin1String("%s"), QString::number(count));
}

}  // namespace

ReferenceBand::ReferenceBand(const CSymbol& symbol, double nominal, double closing, const BandRule& rule) {
  if (rule.percentExchanges.contains(symbol.Exchange)) {
    known_ = closing > 0;
    low_ = closing * (100 - rule.percent) / 100;
    high_ = closing * (100 + rule.percent) / 100;
    distance_ = moreThan(Text::FarFromCloseTip, rule.percent);
    return;
  }
  const double reference = nominal != 0 ? nominal : closing;
  known_ = reference > 0;
  low_ = symbol.TickDown(reference, rule.ticks);
  high_ = symbol.TickUp(reference, rule.ticks);
  distance_ = moreThan(Text::FarFromMarketTip, rule.ticks);
}
