#include "quotes/lists/CMultiQuoteItem.h"

#include "core/Format.h"

void CMultiQuoteItem::showNewest(std::chrono::seconds now) {
  shown = newest;
  UpdatePriceTrend(nominalTrend, quint32(PriceToScaledInt(shown.nominal)), now);
  UpdatePriceTrend(bidTrend, quint32(PriceToScaledInt(shown.bid)), now);
  UpdatePriceTrend(askTrend, quint32(PriceToScaledInt(shown.ask)), now);
}

bool CMultiQuoteItem::expire(std::chrono::seconds now) {
  bool hasEnded = false;
  for (PriceTrend* trend : {&nominalTrend, &bidTrend, &askTrend}) hasEnded |= expireTrend(*trend, kFigureFlash, now);
  return hasEnded;
}

void CMultiQuoteItem::forgetDay() {
  isSuspended = false;
  newest = shown = {};
  nominalTrend = bidTrend = askTrend = {};
}

const QString& CMultiQuoteItem::name(int language) const {
  const QString& own = language == 1 ? traditionalName : language == 2 ? simplifiedName : englishName;
  if (!own.isEmpty()) return own;
  return englishName.isEmpty() ? simplifiedName : englishName;
}
