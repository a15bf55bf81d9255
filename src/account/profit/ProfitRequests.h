// The requests about profit and loss.
#pragma once

#include "account/view/DateSpan.h"
#include "account/view/TradingAccount.h"
#include "model/InstrumentKey.h"

QString BuildPLListRequest(const TradingAccount& account, const QString& exchange, const DateSpan& days);
QString BuildPLListDetailRequest(const TradingAccount& account, const InstrumentKey& instrument, const DateSpan& days,
                                 bool resetOnSettled);

// An offset is the user's own average price of a holding, from a day on.
struct OffsetKey {
  TradingAccount account;
  InstrumentKey instrument;
  QDate day;
};
QString BuildPLOffsetInsertRequest(const OffsetKey& offset, double price);
QString BuildPLOffsetUpdateRequest(const OffsetKey& offset, double price);
QString BuildPLOffsetDeleteRequest(const OffsetKey& offset);

// Codes of Hong Kong have five figures, those of the mainland six: "5" is "00005". Global ones stay as they are.
QString padSymbol(const QString& typed, const QString& exchange, Zone zone);
