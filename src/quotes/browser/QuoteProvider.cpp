#include "quotes/browser/QuoteProvider.h"

#include <array>

#include "core/Crypto.h"
#include "model/records/AccountRecords.h"
#include "web/WebAddress.h"

using namespace Qt::StringLiterals;

namespace {

QString languageWord(QuoteProvider::Kind kind, int language) {
  using Words = std::array<const char*, 3>;
  const Words words = kind == QuoteProvider::Delayed   ? Words{"en", "HK", "cn"}
                      : kind == QuoteProvider::MegaHub ? Words{"en", "tc", "sc"}
                                                       : Words{"eng", "chi", "chn"};
  return QString::fromLatin1(words[language == 1 || language == 2 ? language : 0]);
}

// The providers read the values as they stand, without percent-encoding.
QByteArray BuildFormBody(std::initializer_list<std::pair<QString, QString>> fields) {
  QStringList pairs;
  for (const auto& [name, value] : fields) pairs << name + u'=' + value;
  return pairs.join(u'&').toLocal8Bit();
}

// The provider's script defines open_applet, and calls placeOrder with a price in thousandths.
constexpr char kETNetPage[] =
    "<html><head><title>ETNetIQ</title><META HTTP-EQUIV='Content-Type' CONTENT='text/html;charset=utf-8'></head>"
    "<body>"
    "<script type='text/javascript' src=%1></script>"
    "<script type='text/javascript'>"
    "function placeOrder(symbol, buysell, price, qty){"
    "document.title = 'QUORVIN,'+symbol+','+buysell+','+price/1000+',,'+qty;"
    "}</script>"
    "<script type='text/javascript'>"
    "var opened = false;var count = 0;"
    "var helper = self.setInterval(\"initApplet()\", 1500);"
    "function initApplet(){"
    " if(opened || count > 30){window.clearInterval(helper);}"
    " else{"
    " \ttry{opened=true;open_applet();}catch(e){document.write('Please contact service provider for more "
    "information.');"
    " \tcount++;"
    " }}}"
    "</script></body></html>";

}  // namespace

QuoteProvider SelectQuoteProvider(const CAccountQuote* subscription,
                                  const std::function<QString(const QString&)>& setting) {
  const QString name = subscription && subscription->WithinRanage ? subscription->QuoteProvider : QString();
  const auto subscribed = [&](QuoteProvider::Kind kind, const QString& company, const QString& digestKey = {}) {
    return QuoteProvider{kind, company, subscription->QuoteID, subscription->PIN, setting(u"QuoteURL_"_s + name),
                         digestKey};
  };
  if (name == u"AAStocks") return subscribed(QuoteProvider::AAStocks, setting(u"QuoteBroker_AAStocks"_s));
  if (name == u"MegaHub") return subscribed(QuoteProvider::MegaHub, u"101"_s);
  if (name == u"ETNet")
    return subscribed(QuoteProvider::ETNet, setting(u"QuoteBroker_ETNet"_s), setting(u"QuoteDigest_ETNet"_s));
  return {.address = setting(u"QuoteURL_Delay"_s)};
}

QUrl QuoteProvider::pageAddress(int language) const {
  return QUrl(kind == Delayed ? QString(address).replace(u"%s"_s, languageWord(kind, language)) : address);
}

WebRequest QuoteProvider::logonRequest(int language) const {
  WebRequest request{pageAddress(language), {}, {{"Content-Type", "application/x-www-form-urlencoded"}}};
  const QString word = languageWord(kind, language);
  if (kind == AAStocks)
    request.post = BuildFormBody({{"broker", company}, {"lang", word}, {"uname", userId}, {"password", pin}});
  if (kind == MegaHub) request.post = BuildFormBody({{"b", company}, {"language", word}, {"u", userId}, {"p", pin}});
  return request;
}

// The script's address stands without quotation marks: a blank or a bracket in it would end the tag.
QString QuoteProvider::etNetPage(int language) const {
  const auto encoded = [](const QString& value) { return QString::fromLatin1(QUrl::toPercentEncoding(value)); };
  const QString digest = CMD5Encoder((userId + digestKey).toLocal8Bit()).GetHexDigest();
  const QString script = u"%1?Company=%2&Userid=%3&Lang=%4&Digest=%5&RtnType=java"_s.arg(
      pageAddress(language).toString(QUrl::FullyEncoded), encoded(company), encoded(userId),
      languageWord(kind, language), digest);
  return QString::fromLatin1(kETNetPage).arg(script);
}

bool QuoteProvider::isItsHost(const QUrl& page) const {
  return isWebAddress(page) && !page.host().isEmpty() && page.host() == pageAddress(0).host();
}
