// The rows that a SummaryTable can have.
#pragma once

#include "quotes/panels/SummaryTable.h"

namespace figures {

extern const FigureRow kHigh, kLow, kNominal, kChange, kChangePercent, kOpen;
extern const FigureRow kPreviousClose, kListingPrice;  // one figure under two names
extern const FigureRow kTurnover, kShortTurnover, kVolume, kShortVolume;
extern const FigureRow kLotSize, kSpread, kCurrency;
extern const FigureRow kIndicativePrice, kIndicativeVolume, kVolatilityMark, kClosingAuctionMark;

// Five while the stock is cooling off or in the closing auction, else none.
std::vector<FigureRow> auctionRows(const StockQuote& stock);

}  // namespace figures
