#include "practice/reference/Instruments.h"

#include "practice/reference/Calendar.h"
#include "practice/reference/DataTable.h"
#include "practice/reference/OptionContracts.h"

namespace {

const char* yesNo(bool yes) { return yes ? "Y" : "N"; }

}  // namespace

void Instrument::describe(XmlElement& element) const {
  element.attr("Symbol", symbol)
      .attr("Exchange", exchange)
      .attr("MarketCode", symbol.startsWith(u"08") && exchange == u"HKG" ? "GEM" : "MAIN")
      .attr("InstrumentType", type)
      .attr("SymbolName", name)
      .attr("SymbolShortName", shortName)
      .attr("Currency", currency)
      .attr("LotSize", QString::number(lotSize))
      .attr("SpreadTableCode", spreadCode)
      .attr("ClosingPrice", toText(close))
      .attr("Name1", name1)
      .attr("ShortName1", name1)
      .attr("Name2", name2)
      .attr("ShortName2", name2)
      .attr("SecurityType", securityType)
      .attr("IsSuspended", yesNo(isSuspended))
      .attr("MarketPrice", toText(close))
      .attr("FaceValue", QString::number(faceValue))
      .attr("IsStampDutyRequired", yesNo(isStampDutyDue))
      .attr("IsGreyMkt", yesNo(isGrey))
      .attr("ListingDate", listingDate.toString(u"yyyyMMdd"))
      .attr("IsOTC", yesNo(isOtc))
      .attr("IsFractionalShare", yesNo(isFractional));
  if (!isOption()) return;
  const QString maturity = Calendar::text(option.maturity.startOfDay());
  element.attr("ISIN", option.underlying)
      .attr("UnderlyingSymbol", option.underlying)
      .attr("UnderlyingName", option.underlyingName)
      .attr("PutOrCall", option.isCall ? "C" : "P")
      .attr("StrikePrice", toText(option.strike))
      .attr("ExpiryDate", maturity)
      .attr("MaturityDate", maturity);
}

Instruments::Instruments(QDate today, QDate listingDate) {
  for (const DataRow& row : DataTable::get("instruments").rows()) {
    const QString flags = row.text("Flags");
    Instrument instrument{.exchange = row.text("Exchange"),
                          .symbol = row.text("Symbol"),
                          .type = row.text("InstrumentType"),
                          .securityType = row.text("SecurityType"),
                          .currency = row.text("Currency"),
                          .spreadCode = row.text("SpreadTableCode"),
                          .name = row.text("SymbolName"),
                          .shortName = row.text("SymbolShortName"),
                          .name1 = row.text("Name1"),
                          .name2 = row.text("Name2"),
                          .lotSize = row.number("LotSize"),
                          .close = toPrice(row.text("ClosingPrice")),
                          .isStampDutyDue = flags.contains(u'S'),
                          .isGrey = flags.contains(u'G'),
                          .isOtc = flags.contains(u'O'),
                          .isFractional = flags.contains(u'F'),
                          .isSuspended = flags.contains(u'X'),
                          .hasVolatilityControl = flags.contains(u'V'),
                          .hasClosingAuction = flags.contains(u'C')};
    if (instrument.type.endsWith(u"BOND")) instrument.faceValue = 100;
    if (instrument.isGrey) instrument.listingDate = flags.contains(u'T') ? today : listingDate;
    add(std::move(instrument));
    if (!flags.contains(u'N')) continue;
    for (Instrument& contract : optionContracts(all_.back(), listingDate)) add(std::move(contract));
  }
}

void Instruments::add(Instrument instrument) {
  instrument.ticks = &TickTable::get(instrument.exchange, instrument.spreadCode);
  instrument.quote.last = instrument.quote.bid = instrument.close;
  instrument.quote.ask = instrument.ticks->up(instrument.close);
  all_.push_back(std::move(instrument));
  Instrument& kept = all_.back();
  byCode_[{kept.exchange, kept.symbol}] = &kept;
}

Instrument* Instruments::find(const QString& exchange, const QString& symbol) {
  const auto at = byCode_.find({exchange, symbol});
  return at == byCode_.end() ? nullptr : at->second;
}
