#include "quotes/panels/DayFigures.h"

#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "quotes/feed/StockQuote.h"
#include "quotes/panels/QuoteColours.h"
#include "resources/Text.h"

namespace figures {
namespace {

using Auction = QuoteRecord::Auction;

template <PriceTrend StockQuote::*trend>
double lastOf(const StockQuote& s) {
  return fromThousandths((s.*trend).last);
}

template <PriceTrend StockQuote::*trend>
QuoteCell flashing(const StockQuote& s) {
  if (!s.quote) return {};
  const QString text = quotedPrice(lastOf<trend>(s));
  const PriceTrend::Direction direction = (s.*trend).direction;
  if (direction == PriceTrend::None) return {text};
  return {text, look::kPaper, direction == PriceTrend::Up ? quoted::kRisenStrong : quoted::kFallenStrong, true};
}

QuoteCell tinted(const QString& text, double sign) {
  if (sign == 0) return {text};
  return {.text = text, .ink = sign > 0 ? quoted::kGain : look::kDown, .isBold = true};
}

QString withSign(double number) { return (number > 0 ? QStringLiteral("+") : QString()) + quotedPrice(number); }

QuoteCell change(const StockQuote& s) { return s.change() ? tinted(withSign(*s.change()), *s.change()) : QuoteCell(); }

QuoteCell changePercent(const StockQuote& s) {
  if (!s.change()) return {s.quote ? QStringLiteral("%") : QString()};
  return tinted(withSign(*s.change() / s.previousClose() * 100) + u'%', *s.change());
}

double closePrice(const StockQuote& s) { return s.previousClose(); }
QuoteCell close(const StockQuote& s) { return {s.stock || s.symbol ? quotedPrice(closePrice(s)) : QString()}; }

double openPrice(const StockQuote& s) { return s.quote ? fromThousandths(s.quote->open) : 0; }
QuoteCell open(const StockQuote& s) {
  if (!s.quote) return {};
  return {s.quote->open ? quotedPrice(openPrice(s)) : QStringLiteral("N/A")};
}

template <qint64 QuoteRecord::*number>
QuoteCell inFull(const StockQuote& s) {
  return {s.quote ? quotedCount(double(*s.quote.*number)) : QString()};
}

template <qint64 QuoteRecord::*number>
QuoteCell inShort(const StockQuote& s) {
  return {s.quote ? FormatQuantityShort(*s.quote.*number) : QString()};
}

QuoteCell lotSize(const StockQuote& s) { return {s.lotSize() ? quotedCount(s.lotSize()) : QString()}; }

QuoteCell spread(const StockQuote& s) {
  const auto at = [&](const PriceTrend& best) {
    return s.symbol ? quotedPrice(s.symbol->GetSpread(fromThousandths(best.last))) : QString();
  };
  return {s.quote ? at(s.bid) + u'/' + at(s.ask) : QString()};
}

QuoteCell indicativePrice(const StockQuote& s) {
  constexpr int signs[] = {0, 1, -1};
  return s.quote ? tinted(quotedPrice(lastOf<&StockQuote::indicative>(s)), signs[s.indicative.direction]) : QuoteCell();
}

template <bool StockRecord::*applies, char16_t letter>
QuoteCell mark(const StockQuote& s) {
  return {s.stock && *s.stock.*applies ? QString(letter) : QString()};
}

template <quint32 Auction::*price>
QuoteCell auctionPrice(const StockQuote& s) {
  return {quotedPrice(fromThousandths(s.quote->auction.*price))};
}

template <quint32 Auction::*time>
QuoteCell auctionTime(const StockQuote& s) {
  const quint32 seconds = s.quote->auction.*time;
  return {QString::asprintf("%02u:%02u:%02u", seconds / 3600, seconds / 60 % 60, seconds % 60)};
}

QuoteCell imbalance(const StockQuote& s) { return {quotedCount(double(s.quote->auction.imbalance))}; }

QuoteCell imbalanceSide(const StockQuote& s) {
  const char side = s.quote->auction.imbalanceSide;
  if (side != 'B' && side != 'S') return {};
  return {textOf(side == 'B' ? Text::ImbalanceBuy : Text::ImbalanceSell)};
}

}  // namespace

const FigureRow kHigh{Text::High, flashing<&StockQuote::high>, lastOf<&StockQuote::high>};
const FigureRow kLow{Text::Low, flashing<&StockQuote::low>, lastOf<&StockQuote::low>};
const FigureRow kNominal{Text::QuoteNominal, flashing<&StockQuote::nominal>, lastOf<&StockQuote::nominal>};
const FigureRow kChange{Text::PriceChange, change};
const FigureRow kChangePercent{Text::PriceChangePercent, changePercent};
const FigureRow kOpen{Text::OpenPrice, open, openPrice};
const FigureRow kPreviousClose{Text::PreviousClose, close, closePrice, true};
const FigureRow kListingPrice{Text::ListingPrice, close, closePrice, true};
const FigureRow kTurnover{Text::QuoteTurnover, inFull<&QuoteRecord::turnover>};
const FigureRow kShortTurnover{Text::QuoteTurnover, inShort<&QuoteRecord::turnover>};
const FigureRow kVolume{Text::Volume, inFull<&QuoteRecord::volume>};
const FigureRow kShortVolume{Text::Volume, inShort<&QuoteRecord::volume>};
const FigureRow kLotSize{Text::LotSize, lotSize};
const FigureRow kSpread{Text::AutoSpread, spread};
const FigureRow kCurrency{Text::Currency,
                          [](const StockQuote& s) { return QuoteCell{s.stock ? s.stock->currency : QString()}; }};
const FigureRow kIndicativePrice{Text::Iep, indicativePrice};
const FigureRow kIndicativeVolume{Text::Iev, inShort<&QuoteRecord::indicativeVolume>};
const FigureRow kVolatilityMark{Text::VcmIndicator, mark<&StockRecord::hasVolatilityControl, u'V'>};
const FigureRow kClosingAuctionMark{Text::CasIndicator, mark<&StockRecord::hasClosingAuction, u'C'>};

std::vector<FigureRow> auctionRows(const StockQuote& stock) {
  if (!stock.quote || !stock.quote->auction.isOn()) return {};
  if (stock.quote->auction.kind == 'V')
    return {{Text::VcmRefPrice, auctionPrice<&Auction::referencePrice>},
            {Text::VcmUpperLimit, auctionPrice<&Auction::upperLimit>},
            {Text::VcmLowLimit, auctionPrice<&Auction::lowerLimit>},
            {Text::CoolOffStart, auctionTime<&Auction::coolingOffStart>},
            {Text::CoolOffEnd, auctionTime<&Auction::coolingOffEnd>}};
  return {{Text::CasRefPrice, auctionPrice<&Auction::referencePrice>},
          {Text::CasUpperLimit, auctionPrice<&Auction::upperLimit>},
          {Text::CasLowLimit, auctionPrice<&Auction::lowerLimit>},
          {Text::OrdImbalance, imbalance},
          {Text::OrdImbalanceSide, imbalanceSide}};
}

}  // namespace figures
