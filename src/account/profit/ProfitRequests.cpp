#include "account/profit/ProfitRequests.h"

#include "core/XmlElement.h"

namespace {

XmlElement profitRequest(const char* name, const TradingAccount& account, const QString& exchange) {
  return XmlElement(name).attr("AccountID", account.id).attr("AccountType", account.type).attr("Exchange", exchange);
}

XmlElement offsetRequest(const char* name, const OffsetKey& offset) {
  return profitRequest(name, offset.account, offset.instrument.exchange)
      .attr("Symbol", offset.instrument.code)
      .attr("TradeDate", requestDate(offset.day));
}

}  // namespace

QString BuildPLListRequest(const TradingAccount& account, const QString& exchange, const DateSpan& days) {
  return profitRequest("PL_LIST", account, exchange)
      .attr("FromDate", requestDate(days.from))
      .attr("ToDate", requestDate(days.to))
      .text();
}

QString BuildPLListDetailRequest(const TradingAccount& account, const InstrumentKey& instrument, const DateSpan& days,
                                 bool resetOnSettled) {
  return profitRequest("PL_LISTDETAIL", account, instrument.exchange)
      .attr("Symbol", instrument.code)
      .attr("FromDate", requestDate(days.from))
      .attr("ToDate", requestDate(days.to))
      .attr("ResetOnSettled", wireFlag(resetOnSettled))
      .text();
}

QString BuildPLOffsetInsertRequest(const OffsetKey& offset, double price) {
  return offsetRequest("PL_OFFSET_INSERT", offset).price("Price", price).text();
}

QString BuildPLOffsetUpdateRequest(const OffsetKey& offset, double price) {
  return offsetRequest("PL_OFFSET_UPDATE", offset).price("Price", price).text();
}

QString BuildPLOffsetDeleteRequest(const OffsetKey& offset) { return offsetRequest("PL_OFFSET_DELETE", offset).text(); }

QString padSymbol(const QString& typed, const QString& exchange, Zone zone) {
  if (zone.isGlobal() || typed.isEmpty()) return typed;
  return typed.rightJustified(isMainland(exchange) ? 6 : 5, u'0');
}
