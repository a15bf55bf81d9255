#include "practice/web/Pages.h"

#include <QUrlQuery>

#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/web/ClientPages.h"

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
  .up { color: #0b6623; } .down { color: #f00; font-weight: 700; }
  .ask, .bid { cursor: pointer; } .ask:hover, .bid:hover { text-decoration: underline; }
</style></head><body><header>Halvex Practice</header><main><h1>{title}</h1>{body}</main></body></html>)";

// Where a table has its texts: "Title", "Title1" in Traditional and "Title2" in Simplified Chinese.
enum Language { English, Traditional, Simplified };

struct Reader {
  Language language = English;
  QString text(const QString& english, const QString& traditional, const QString& simplified) const {
    return language == English ? english : language == Traditional ? traditional : simplified;
  }
};

// Each page that was ever linked to has its own word for the language.
Language languageOf(const QString& word) {
  if (QStringList{u"tw"_s, u"HK"_s, u"chi"_s, u"tc"_s, u"zh_TW"_s}.contains(word)) return Traditional;
  if (QStringList{u"cn"_s, u"chn"_s, u"sc"_s, u"zh_CN"_s}.contains(word)) return Simplified;
  return English;
}

QByteArray framed(const Reader& reader, const QString& title, const QString& body) {
  return QString::fromLatin1(kFrame)
      .replace(u"{language}"_s, reader.text(u"en"_s, u"zh-Hant"_s, u"zh-Hans"_s))
      .replace(u"{title}"_s, title)
      .replace(u"{body}"_s, body)
      .toUtf8();
}

QByteArray textPage(const Reader& reader, const DataRow& row, const QMap<QString, QString>& blanks) {
  const auto text = [&](const char* english, const char* traditional, const char* simplified) {
    return reader.text(row.text(english), row.text(traditional), row.text(simplified));
  };
  const QString language = reader.text(u"en"_s, u"tw"_s, u"cn"_s);
  QString body = text("Text", "Text1", "Text2").replace(u"{lang}"_s, language);
  for (const auto& [blank, value] : blanks.asKeyValueRange()) body.replace(blank, value.toHtmlEscaped());
  return framed(reader, text("Title", "Title1", "Title2"), body);
}

// Quotes

QString change(const Instrument& instrument) {
  const double percent =
      RoundToDecimals((toDouble(instrument.quote.last) / toDouble(instrument.close) - 1) * 100, 2) + 0.0;
  return u"<td class=\"%1\">%2%3 %</td>"_s.arg(percent < 0 ? u"down"_s : u"up"_s, percent < 0 ? u""_s : u"+"_s,
                                               FormatNumber(percent, 2, false));
}

QString quoteRows(PracticeMarket& market, const Reader& reader, bool isGlobal) {
  const int decimals = isGlobal ? 2 : 3;
  QString rows;
  for (const Instrument& one : market.instruments.all()) {
    if (one.isGrey || one.isOption() || (one.exchange == u"USEX") != isGlobal ||
        (!isGlobal && one.exchange != u"HKG")) {
      continue;
    }
    const auto price = [&](Price value) { return FormatNumber(toDouble(value), decimals, true); };
    rows += u"<tr data-code=\"%1\"><td>%1</td><td>%2</td><td>%3</td>"_s.arg(
                one.symbol, reader.text(one.shortName, one.name1, one.name2).toHtmlEscaped(), price(one.quote.last)) +
            change(one) +
            u"<td class=\"bid\">%1</td><td class=\"ask\">%2</td><td>%3</td></tr>"_s.arg(
                price(one.quote.bid), price(one.quote.ask), FormatNumber(double(one.quote.volume), 0, true));
  }
  return rows;
}

// A click on a price tells the program by the page's title: code, price, and "S" at the bid or "B" at the ask.
constexpr char kQuoteScript[] = R"(<script>
  const rows = document.querySelector('tbody');
  setInterval(() => fetch('{rows}').then(r => r.text()).then(t => rows.innerHTML = t), 2000);
  rows.addEventListener('click', e => {
    const side = e.target.className == 'bid' ? 'S' : e.target.className == 'ask' ? 'B' : '';
    if (!side) return;
    document.title = 'T#' + e.target.parentNode.dataset.code + ';' + e.target.textContent.replace(',', '') + ';' + side;
  });
</script>)";

QByteArray quotePage(PracticeMarket& market, const Reader& reader, bool isGlobal) {
  const QString heads = reader.text(u"<th>Symbol<th>Name<th>Nominal<th>Change<th>Bid<th>Ask<th>Volume"_s,
                                    u"<th>代號<th>名稱<th>按盤價<th>變動<th>買入價<th>賣出價<th>成交量"_s,
                                    u"<th>代码<th>名称<th>现价<th>涨跌<th>买入价<th>卖出价<th>成交量"_s);
  const QString rows = u"rows?lang="_s + reader.text(u"en"_s, u"tw"_s, u"cn"_s) + (isGlobal ? u"&global=Y"_s : u""_s);
  return framed(reader, reader.text(u"Quotes"_s, u"報價"_s, u"报价"_s),
                u"<table><thead><tr>"_s + heads + u"</thead><tbody>"_s + quoteRows(market, reader, isGlobal) +
                    u"</tbody></table>"_s + QString::fromLatin1(kQuoteScript).replace(u"{rows}"_s, rows));
}

// The contracts on one share, or on all.
QByteArray optionPage(PracticeMarket& market, const Reader& reader, const QString& underlying) {
  QString rows = reader.text(u"<table><tr><th>Contract<th>Runs out<th>Bid<th>Ask"_s,
                             u"<table><tr><th>合約<th>到期日<th>買入價<th>賣出價"_s,
                             u"<table><tr><th>合约<th>到期日<th>买入价<th>卖出价"_s);
  for (const Instrument& one : market.instruments.all()) {
    if (!one.isOption() || (!underlying.isEmpty() && one.option.underlying != underlying)) continue;
    rows += u"<tr><td>%1<td>%2<td>%3<td>%4"_s.arg(one.name, one.option.maturity.toString(Qt::ISODate),
                                                  FormatNumber(toDouble(one.quote.bid), 2, true),
                                                  FormatNumber(toDouble(one.quote.ask), 2, true));
  }
  return framed(reader, reader.text(u"Options"_s, u"期權"_s, u"期权"_s), rows + u"</table>"_s);
}

}  // namespace

QByteArray webPage(PracticeMarket& market, const QUrl& address) {
  const QUrlQuery query(address);
  const QString folder = address.path().section(u'/', 1, 1);
  QString name = address.path().section(u'/', 2);
  Reader reader{languageOf(query.queryItemValue(u"lang"_s))};
  if (folder == u"quote") {
    const bool isGlobal = name == u"global" || query.hasQueryItem(u"global"_s);
    if (name == u"rows") return quoteRows(market, reader, isGlobal).toUtf8();
    return quotePage(market, reader, isGlobal);
  }
  if (folder != u"page") return {};
  if (name.startsWith(u"optionChain")) {
    const QString key = name.endsWith(u'1') ? u"q"_s : u"s"_s;
    return optionPage(market, reader, query.queryItemValue(key).trimmed().toUpper());
  }
  if (name == u"userGuideChinese") {
    name = u"userGuide"_s;
    reader.language = Traditional;
  }
  const ClientPage page = clientPage(market, name, query);
  const DataRow* row = DataTable::get("pages").find("Page", page.name);
  return row ? textPage(reader, *row, page.blanks) : QByteArray();
}
