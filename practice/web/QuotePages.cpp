#include "practice/web/QuotePages.h"

#include <QCryptographicHash>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include "core/Format.h"
#include "practice/PracticeMarket.h"
#include "practice/reference/DataTable.h"
#include "practice/web/Reader.h"

using namespace Qt::StringLiterals;

namespace {

constexpr size_t kLevelsOnPage = 5;

QString withSign(double value, int decimals) {
  const double shown = RoundToDecimals(value, decimals) + 0.0;
  return (shown > 0 ? u"+"_s : QString()) + FormatNumber(shown, decimals, true);
}

// The prices of one exchange: a list, and one instrument in detail.
class PriceSheet {
 public:
  PriceSheet(PracticeMarket& market, Reader reader, bool isGlobal)
      : market_(market), reader_(reader), exchange_(isGlobal ? u"USEX"_s : u"HKG"_s) {}

  // An unknown code gives only the list.
  QJsonObject prices(const QString& typed) const {
    const QString code = exchange_ == u"HKG" ? typed.rightJustified(5, u'0') : typed.toUpper();
    const Instrument* one = market_.instruments.find(exchange_, code);
    if (!one) return {{"code", typed}, {"list", list()}};
    const Quote& quote = one->quote;
    return {{"code", one->symbol},
            {"name", name(*one)},
            {"last", price(quote.last)},
            {"change", withSign(toDouble(quote.last - one->close), decimals()) + u" ("_s + percent(*one) + u')'},
            {"high", price(quote.high)},
            {"low", price(quote.low)},
            {"close", price(one->close)},
            {"volume", FormatVolumeShort(quote.volume)},
            {"depth", depth(*one)},
            {"list", list()}};
  }

 private:
  int decimals() const { return exchange_ == u"HKG" ? 3 : 2; }
  QString price(Price value) const { return FormatNumber(toDouble(value), decimals(), true); }
  QString name(const Instrument& one) const { return reader_.text(one.shortName, one.name1, one.name2); }
  static QString percent(const Instrument& one) {
    return withSign((toDouble(one.quote.last) / toDouble(one.close) - 1) * 100, 2) + u'%';
  }

  QJsonArray depth(const Instrument& one) const {
    QJsonArray levels;
    for (size_t i = 0; i < kLevelsOnPage; ++i)
      levels.append(
          QJsonArray{FormatVolumeShort(one.quote.bids[i].quantity), price(one.ticks->down(one.quote.bid, int(i))),
                     price(one.ticks->up(one.quote.ask, int(i))), FormatVolumeShort(one.quote.asks[i].quantity)});
    return levels;
  }

  QJsonArray list() const {
    QJsonArray rows;
    for (const Instrument& one : market_.instruments.all())
      if (one.exchange == exchange_ && !one.isGrey && !one.isOption())
        rows.append(QJsonArray{one.symbol, name(one), price(one.quote.last), percent(one), price(one.quote.bid),
                               price(one.quote.ask)});
    return rows;
  }

  PracticeMarket& market_;
  const Reader reader_;
  const QString exchange_;
};

QByteArray compactJson(const QJsonObject& object) { return QJsonDocument(object).toJson(QJsonDocument::Compact); }

// Without a provider, the prices can't be clicked.
QByteArray livePage(PracticeMarket& market, Reader reader, const QString& provider, bool isGlobal = false) {
  QJsonObject words;
  for (const DataRow& row : DataTable::get("quote-page-words").rows())
    words[row.text("Word")] = reader.text(row.text("Text"), row.text("Text1"), row.text("Text2"));
  const QString language = u"?lang="_s + reader.word();
  const QString about = isGlobal ? u"/page/us-quotes"_s : u"/page/termsOfUse"_s;
  const QJsonObject page{
      {"words", words},
      {"provider", provider},
      {"source", u"/quote/prices"_s + language + (isGlobal ? u"&global=Y"_s : QString())},
      {"link", provider.isEmpty() ? about + language : u"/quote/window"_s + language + u"&provider="_s + provider},
      {"prices", PriceSheet(market, reader, isGlobal).prices(isGlobal ? u"ACRN"_s : u"700"_s)}};
  QFile file(u":/practice/data/quote-page.html"_s);
  file.open(QIODevice::ReadOnly);
  return file.readAll().replace("{language}", reader.htmlLanguage().toLatin1()).replace("{page}", compactJson(page));
}

// ETNet's script opens its page in a window of its own.
QByteArray etNetScript(PracticeMarket& market, const QUrlQuery& query) {
  const QByteArray secret = (query.queryItemValue(u"Userid"_s) + market.setting("QuoteDigest_ETNet")).toUtf8();
  const bool isGenuine =
      query.queryItemValue(u"Digest"_s).toLatin1() == QCryptographicHash::hash(secret, QCryptographicHash::Md5).toHex();
  if (!isGenuine) return "// The digest is wrong.";
  const QString window =
      u"{web}/quote/window?provider=ETNet&lang="_s + Reader::of(query.queryItemValue(u"Lang"_s)).word();
  return "function open_applet() { window.open('" + market.withAddresses(window).toLatin1() + "'); }";
}

}  // namespace

QByteArray quotePage(PracticeMarket& market, const QString& name, const QUrlQuery& query,
                     const QString& browserLanguage) {
  const auto field = [&](const char* key) { return query.queryItemValue(QLatin1StringView(key)); };
  const Reader reader = Reader::of(field("lang") + field("language"), browserLanguage);
  const auto logOn = [&](const QString& provider, const QString& pin) {
    return pin == QLatin1StringView(kQuotePin) ? livePage(market, reader, provider)
                                               : QByteArray("<p>Wrong user or PIN</p>");
  };
  if (name == u"aastocks") return logOn(u"AAStocks"_s, field("password"));
  if (name == u"megahub") return logOn(u"MegaHub"_s, field("p"));
  if (name == u"etnet.js") return etNetScript(market, query);
  if (name == u"window" && QStringList{"AAStocks", "MegaHub", "ETNet"}.contains(field("provider")))
    return livePage(market, reader, field("provider"));
  if (name == u"delayed" || name == u"global") return livePage(market, reader, {}, name == u"global");
  if (name != u"prices") return {};
  return compactJson(PriceSheet(market, reader, field("global") == u"Y").prices(field("code")));
}
