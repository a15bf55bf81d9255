// Instruments and their prices.
#include "practice/PracticeMarket.h"
#include "practice/requests/Tables.h"

namespace {

QString listOne(Request& request) {
  XmlElement answer = request.answer();
  if (const Instrument* instrument =
          request.market.instruments.find(request.text("Exchange"), request.text("Symbol"))) {
    instrument->describe(answer);
  } else {
    answer.attr("Symbol", "").attr("Exchange", request.text("Exchange"));
  }
  return answer.text();
}

template <class Wanted>
QString list(Request& request, Wanted wanted) {
  QStringList rows;
  for (const Instrument& instrument : request.market.instruments.all()) {
    if (!wanted(instrument)) continue;
    XmlElement row("ROW");
    instrument.describe(row);
    rows.append(row.text());
  }
  return request.rows(rows);
}

QString listGreyMarket(Request& request) {
  const QString exchange = request.text("Exchange");
  return list(request, [&](const Instrument& one) { return one.isGrey && one.exchange == exchange; });
}

QString listSelected(Request& request) {
  const QString exchange = request.text("Exchange");
  const QStringList symbols = request.text("SymbolList").split(u',', Qt::SkipEmptyParts);
  return list(request, [&](const Instrument& one) { return one.exchange == exchange && symbols.contains(one.symbol); });
}

QString marketPrice(Request& request) {
  const Instrument* instrument = request.market.instruments.find(request.text("Exchange"), request.text("Symbol"));
  if (!instrument) return request.refused("50209");
  return request.answer()
      .attr("Symbol", instrument->symbol)
      .attr("Exchange", instrument->exchange)
      .attr("Nominal", toText(instrument->quote.last))
      .attr("Bid", toText(instrument->quote.bid))
      .attr("Ask", toText(instrument->quote.ask))
      .attr("ClosingPrice", toText(instrument->close))
      .text();
}

constexpr RequestRow kInstrumentRows[] = {
    {"SYMBOL_LISTSINGLE", listOne},
    {"SYMBOL_LIST_SELECTED", listSelected},
    {"SYMBOL_GREYMARKET_LISTALL", listGreyMarket},
    {"SYMBOL_GET_MARKETPRICE", marketPrice},
};

}  // namespace

std::span<const RequestRow> instrumentRequests() { return kInstrumentRows; }
