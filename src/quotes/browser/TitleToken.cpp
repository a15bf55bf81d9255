#include "quotes/browser/TitleToken.h"

#include <QStringList>

#include <algorithm>

#include "core/Numbers.h"

namespace {

constexpr int kLongestSymbol = 12;
constexpr double kLowestPrice = 0.00001, kHighestPrice = 1e9;

// Excludes addresses: a page without a title reports its address instead, which may have the form of a token.
bool isPlainSymbol(const QString& symbol) {
  const auto isPlain = [](QChar c) { return c == u'.' || (c.unicode() < 128 && c.isLetterOrNumber()); };
  return !symbol.isEmpty() && symbol.size() <= kLongestSymbol && std::ranges::all_of(symbol, isPlain);
}

std::optional<TitleToken> tokenOf(const QString& symbol, const QString& side, const QString& priceText,
                                  QStringView buy = u"B", QStringView sell = u"S") {
  const double price = leadingDouble(priceText);
  const bool isPrice = price > kLowestPrice && price < kHighestPrice;
  if (!isPlainSymbol(symbol) || !isPrice || (side != buy && side != sell)) return std::nullopt;
  return TitleToken{symbol, side == buy ? BuySide : SellSide, price};
}

}  // namespace

std::optional<TitleToken> readTitleToken(QuoteProvider::Kind provider, const QString& title) {
  if (provider == QuoteProvider::Delayed) return std::nullopt;
  if (provider == QuoteProvider::AAStocks && title.startsWith(u"T#")) {
    const QStringList fields = title.mid(2).split(u';', Qt::SkipEmptyParts);
    return tokenOf(fields.value(0), fields.value(2), fields.value(1));
  }
  const QStringList fields = title.split(u',', Qt::SkipEmptyParts);
  if (provider != QuoteProvider::ETNet) return tokenOf(fields.value(0), fields.value(1), fields.value(2));
  if (!title.contains(u"QUORVIN")) return std::nullopt;
  return tokenOf(fields.value(1), fields.value(2), fields.value(3), u"0", u"1");
}
