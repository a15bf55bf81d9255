#include <gtest/gtest.h>

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QNetworkRequest>

#include "practice/MarketThread.h"
#include "practice/reference/DataTable.h"
#include "support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

QString get(const QString& address, const QByteArray& form = {}, const QByteArray& languages = "en") {
  QNetworkAccessManager web;
  QNetworkRequest request{QUrl(address)};
  request.setHeader(QNetworkRequest::ContentTypeHeader, u"application/x-www-form-urlencoded"_s);
  request.setRawHeader("Accept-Language", languages);
  const std::unique_ptr<QNetworkReply> reply(form.isEmpty() ? web.get(request) : web.post(request, form));
  EXPECT_TRUE(waitFor([&] { return reply->isFinished(); }));
  return QString::fromUtf8(reply->readAll());
}

}  // namespace

TEST(PracticeWeb, EveryAddressThatClientsAreGivenHasAPageInTheirLanguage) {
  MarketThread market;
  QStringList addresses;
  for (const DataRow& setting : DataTable::get("general-settings").rows()) {
    const QString value = setting.text("SettingValue");
    if (value.contains(u"{web}/page"_s) || value.contains(u"{web}/quote/delayed"_s)) {
      addresses.append(market.run([&](PracticeMarket& m) { return m.withAddresses(value).replace(u"%s"_s, u"x"_s); }));
    }
  }
  QMap<QString, QString> pages = Deployment::load(market.deploymentFile()).pages;
  pages.remove(u"indexLists"_s);  // no page, but the beginning of several addresses
  addresses += pages.values();
  ASSERT_GT(addresses.size(), 30);
  for (const QString& address : addresses) {
    const QString page = get(address);
    EXPECT_TRUE(page.contains(u"<main>"_s)) << qPrintable(address);
    EXPECT_EQ(page.contains(u"lang=\"zh-Hant\""_s), address.contains(u"lang=tw")) << qPrintable(address);
  }
  EXPECT_TRUE(get(addresses.front().section(u'/', 0, 2) + u"/nowhere"_s).contains(u"Status 404"_s));
}

TEST(PracticeWeb, APageWhoseAddressNamesNoLanguageIsInTheBrowsers) {
  MarketThread market;
  const QString global = market.run([](PracticeMarket& m) { return m.setting("QuoteURL_Global"); });
  const QString website = Deployment::load(market.deploymentFile()).pages[u"website"_s];
  for (const QString& address : {global, website}) {
    EXPECT_TRUE(get(address, {}, "zh-HK,zh;q=0.9,en;q=0.8").contains(u"lang=\"zh-Hant\""_s)) << qPrintable(address);
    EXPECT_TRUE(get(address, {}, "zh-CN").contains(u"lang=\"zh-Hans\""_s)) << qPrintable(address);
    EXPECT_TRUE(get(address, {}, "de-CH,zh;q=0.5").contains(u"lang=\"en\""_s)) << qPrintable(address);
  }
  EXPECT_TRUE(get(website + u"?lang=en"_s, {}, "zh-HK").contains(u"lang=\"en\""_s));
}

TEST(PracticeWeb, TheQuotePageTakesTheFormOfAQuoteService) {
  MarketThread market;
  const QString address = market.run([](PracticeMarket& m) {
    m.prices.move(*m.instruments.find(u"HKG"_s, u"00728"_s), toPrice(41.25));
    return m.setting("QuoteURL_AAStocks");
  });
  EXPECT_FALSE(get(address, "broker=HALVEX&lang=chn&uname=880101&password=x").contains(u"41.250"_s));
  const QString page = get(address, "broker=HALVEX&lang=chn&uname=880101&password=practice");
  EXPECT_TRUE(page.contains(u"珠江电力"_s));
  EXPECT_TRUE(page.contains(u"41.250"_s));

  const auto pricesOf = [prices = address.section(u'/', 0, -2) + u"/prices?code="_s](const char* code) {
    return get(prices + QLatin1StringView(code));
  };
  EXPECT_TRUE(pricesOf("728").contains(u"\"last\":\"41.250\""_s));
  EXPECT_FALSE(pricesOf("99999").contains(u"last"_s)) << "no other code's prices pass for those of an unknown one";
}
