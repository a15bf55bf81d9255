#include "practice/web/Pages.h"

#include <QUrlQuery>

#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/web/ClientPages.h"
#include "practice/web/QuotePages.h"
#include "practice/web/Reader.h"
#include "practice/web/VendorPages.h"

using namespace Qt::StringLiterals;

namespace {

constexpr char kFrame[] = R"(<!DOCTYPE html>
<html lang="{language}"><head><meta charset="utf-8"><title>{title}</title><style>
  body { margin: 0; background: #fff; color: #141e28; font: 15px/1.55 Roboto, "Noto Sans CJK HK", sans-serif; }
  header { background: #2c5848; color: #fff; padding: 10px 24px; font-weight: 500; }
  main { max-width: 760px; padding: 12px 24px 32px; }
  h1 { font-size: 22px; font-weight: 500; }
  a { color: #0a54be; }
  dt { font-weight: 500; margin-top: 8px; }
  table { border-collapse: collapse; width: 100%; font-size: 13px; }
  th { background: #dee3e7; color: #3a4550; font-weight: 500; position: sticky; top: 0; }
  th, td { padding: 3px 8px; text-align: right; }
  th:nth-child(-n+2), td:nth-child(-n+2) { text-align: left; }
  tr:nth-child(even) td { background: #eff7f2; }
</style></head><body><header>Halvex Practice</header><main><h1>{title}</h1>{body}</main></body></html>)";

QByteArray framed(const Reader& reader, const QString& title, const QString& body) {
  return QString::fromLatin1(kFrame)
      .replace(u"{language}"_s, reader.htmlLanguage())
      .replace(u"{title}"_s, title)
      .replace(u"{body}"_s, body)
      .toUtf8();
}

QByteArray textPage(const Reader& reader, const DataRow& row, const QMap<QString, QString>& blanks) {
  const auto text = [&](const char* english, const char* traditional, const char* simplified) {
    return reader.text(row.text(english), row.text(traditional), row.text(simplified));
  };
  QString body = text("Text", "Text1", "Text2").replace(u"{lang}"_s, reader.word());
  for (const auto& [blank, value] : blanks.asKeyValueRange()) body.replace(blank, value.toHtmlEscaped());
  return framed(reader, text("Title", "Title1", "Title2"), body);
}

// The contracts on one share, or on all.
QByteArray optionPage(PracticeMarket& market, const Reader& reader, const QString& underlying) {
  QString rows = reader.text(u"<table><tr><th>Contract<th>Runs out<th>Bid<th>Ask"_s,
                             u"<table><tr><th>合約<th>到期日<th>買入價<th>賣出價"_s,
                             u"<table><tr><th>合约<th>到期日<th>买入价<th>卖出价"_s);
  for (const Instrument& one : market.instruments.all()) {
    if (!one.isOption() || market.hasRunOut(one) || (!underlying.isEmpty() && one.option.underlying != underlying))
      continue;
    rows += u"<tr><td>%1<td>%2<td>%3<td>%4"_s.arg(one.name, one.option.maturity.toString(Qt::ISODate),
                                                  FormatNumber(toDouble(one.quote.bid), 2, true),
                                                  FormatNumber(toDouble(one.quote.ask), 2, true));
  }
  return framed(reader, reader.text(u"Options"_s, u"期權"_s, u"期权"_s), rows + u"</table>"_s);
}

}  // namespace

QByteArray webPage(PracticeMarket& market, const QUrl& address, const QString& browserLanguage) {
  const QUrlQuery query(address);
  const QString folder = address.path().section(u'/', 1, 1);
  const QString name = address.path().section(u'/', 2);
  if (folder == u"quote") return quotePage(market, name, query, browserLanguage);
  if (folder == u"vendor") return vendorPage(market, name, query);
  const Reader reader = Reader::of(query.queryItemValue(u"lang"_s), browserLanguage);
  if (folder != u"page") return {};
  if (name.startsWith(u"optionChain")) {
    const QString key = name.endsWith(u'1') ? u"q"_s : u"s"_s;
    return optionPage(market, reader, query.queryItemValue(key).trimmed().toUpper());
  }
  const ClientPage page = clientPage(market, name, query);
  const DataRow* row = DataTable::get("pages").find("Page", page.name);
  return row ? textPage(reader, *row, page.blanks) : QByteArray();
}
