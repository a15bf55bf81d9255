#include "practice/web/VendorPages.h"

#include <algorithm>

#include "core/ChineseText.h"
#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"

using namespace Qt::StringLiterals;

namespace {

QString vendorRow(const QString& name, std::initializer_list<std::pair<QString, QString>> fields) {
  QString children;
  for (const auto& [field, value] : fields) children += u"<%1>%2</%1>"_s.arg(field, value.toHtmlEscaped());
  return u"<%1>%2</%1>\r\n"_s.arg(name, children);
}

// Indices that the market does not calculate follow one that it does.
QString indexRows(PracticeMarket& market, QLatin1StringView list, bool isChinese) {
  QString rows;
  for (const DataRow& row : DataTable::get("indices").rows()) {
    if (!row.is("List", list)) continue;
    const auto text = [&](const char* column) {
      return row.text((column + QByteArray(isChinese ? "1" : "")).constData());
    };
    const MarketIndex& leader = *market.prices.index(row.text("Follows"));
    const double close = row.number("Close") > 0 ? row.number("Close") : leader.close;
    const double change = (leader.value / leader.close - 1) * row.number("Swing");
    const double value = close * (1 + change);
    rows += vendorRow("Indices", {{"IndCode", row.text("Code")},
                                  {list == "world"_L1 ? "IndCont" : "IndGrp", text("Group")},
                                  {"IndCtry", text("Country")},
                                  {"IndName", text("Name")},
                                  {"IndValue", FormatNumber(value, 2, true)},
                                  {"IndChange", FormatNumber(value - close, 2, true)},
                                  {"IndPerChange", fixedText(change * 100, 4)},
                                  {"IndHigh", FormatNumber(std::max(value, close), 2, true)},
                                  {"IndLow", FormatNumber(std::min(value, close), 2, true)}});
  }
  return rows;
}

double percentChange(const Instrument& one) { return (toDouble(one.quote.last) / toDouble(one.close) - 1) * 100; }

QString activeStockRows(PracticeMarket& market, const QString& ranking, int count, bool isChinese) {
  const auto rank = [&](const Instrument* one) {
    if (ranking == u"TOR") return one->quote.turnover;
    if (ranking == u"VOL") return double(one->quote.volume);
    return ranking == u"FAL" ? -percentChange(*one) : percentChange(*one);
  };
  std::vector<const Instrument*> stocks;
  for (const Instrument& one : market.instruments.all())
    if (one.exchange == u"HKG" && !one.isGrey && rank(&one) > 0) stocks.push_back(&one);
  std::ranges::stable_sort(stocks, std::greater(), rank);
  stocks.resize(std::min(stocks.size(), size_t(std::max(count, 0))));
  QString rows;
  for (const Instrument* one : stocks)
    rows += vendorRow("ActStk", {{"StkCode", one->symbol},
                                 {"StkName", isChinese ? one->name1 : one->shortName},
                                 {"ActPrice", toText(one->quote.last)},
                                 {"ActHigh", toText(one->quote.high)},
                                 {"ActLow", toText(one->quote.low)},
                                 {"ActPrvPrice", toText(one->close)},
                                 {"ActPerChange", fixedText(percentChange(*one), 4)},
                                 {"ActOver", fixedText(one->quote.turnover, 0)},
                                 {"ActVol", QString::number(one->quote.volume)}});
  return rows;
}

}  // namespace

QByteArray vendorPage(PracticeMarket& market, const QString& path, const QUrlQuery& query) {
  const bool isChinese = query.queryItemValue(u"LangId"_s) == u"2";
  const auto page = [&](const QString& root, const QString& rows) {
    return WideToBig5(u"<?xml version=\"1.0\" encoding=\"big5\"?>\r\n<%1 UpTime=\"%2\">\r\n%3</%1>"_s.arg(
        root, market.calendar.now().toString(u"yyyy/MM/dd hh:mm"), rows));
  };
  if (path == u"GlobalMarket/xml_WorldIndices.asp")
    return page("IndicesData", indexRows(market, "world"_L1, isChinese));
  if (path == u"MarketData/xml_LocalIndices.asp") return page("IndicesData", indexRows(market, "local"_L1, isChinese));
  if (path != u"MarketData/xml_MostActiveStock.asp") return {};
  return page("ActStkData", activeStockRows(market, query.queryItemValue(u"LactType"_s),
                                            query.queryItemValue(u"Lnum"_s).toInt(), isChinese));
}
