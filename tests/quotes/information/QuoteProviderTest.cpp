#include "quotes/browser/QuoteProvider.h"

#include <gtest/gtest.h>

#include <QTextBrowser>

#include "model/records/AccountRecords.h"
#include "quotes/browser/TitleToken.h"
#include "quotes/information/InformationFixture.h"
#include "support/Hands.h"
#include "web/WebPage.h"

namespace {

QuoteProvider providerOf(const QString& name, bool isInRange = true, const QString& userId = "u1") {
  CAccountQuote subscription;
  subscription.QuoteProvider = name;
  subscription.QuoteID = userId;
  subscription.PIN = "p&=1";
  subscription.WithinRanage = isInRange;
  return SelectQuoteProvider(&subscription, [](const QString& setting) -> QString {
    if (setting == "QuoteURL_Delay") return "https://late.example/%s/";
    return setting.startsWith("QuoteURL_") ? "https://quotes.example/" + setting.mid(9) : setting.left(11);
  });
}

TEST(QuoteProvider, EachIsLoggedOnToInItsOwnWay) {
  const struct {
    const char* name;
    bool isInRange;
    int language;
    const char *address, *form;
  } cases[] = {
      {"AAStocks", true, 1, "https://quotes.example/AAStocks", "broker=QuoteBroker&lang=chi&uname=u1&password=p&=1"},
      {"MegaHub", true, 2, "https://quotes.example/MegaHub", "b=101&language=sc&u=u1&p=p&=1"},
      {"MegaHub", false, 1, "https://late.example/HK/", ""},
      {"megahub", true, 2, "https://late.example/cn/", ""},
      {"", true, 7, "https://late.example/en/", ""},
  };
  for (const auto& one : cases) {
    const WebRequest request = providerOf(one.name, one.isInRange).logonRequest(one.language);
    EXPECT_EQ(request.address, QUrl(one.address)) << one.name;
    EXPECT_EQ(request.post.toStdString(), one.form);
  }
}

TEST(QuoteProvider, TheETNetPageCarriesADigestAndNoMarkUpOfTheUsers) {
  const QByteArray digest = QCryptographicHash::hash("a><bQuoteDigest", QCryptographicHash::Md5).toHex();
  EXPECT_TRUE(providerOf("ETNet", true, "a><b")
                  .etNetPage(0)
                  .contains("src=https://quotes.example/ETNet?Company=QuoteBroker&Userid=a%3E%3Cb&Lang=eng&Digest=" +
                            digest + "&RtnType=java></script>"));
}

TEST(QuoteProvider, OnlyItsOwnHostIsTrusted) {
  const QuoteProvider provider = providerOf("AAStocks");
  EXPECT_TRUE(provider.isItsHost(QUrl("https://QUOTES.example/other?x")));
  for (const char* other :
       {"https://quotes.example.evil/", "https://quotes.example@evil/", "file://quotes.example/", "about:blank"})
    EXPECT_FALSE(provider.isItsHost(QUrl(other))) << other;
}

TEST(TitleToken, OnlyAPlainSymbolWithASideAndAPriceCounts) {
  using P = QuoteProvider;
  const struct {
    P::Kind provider;
    const char* title;
    std::optional<TitleToken> token;
  } cases[] = {
      {P::AAStocks, "T#700;388.2;B", {{"700", BuySide, 388.2}}},
      {P::AAStocks, ",700,,S,388.2x,9", {{"700", SellSide, 388.2}}},
      {P::MegaHub, "700,B,388.2", {{"700", BuySide, 388.2}}},
      {P::ETNet, "QUORVIN,5,1,62.45,,100", {{"5", SellSide, 62.45}}},
      {P::AAStocks, "700,B,0", {}},
      {P::AAStocks, "700,X,388.2", {}},
      {P::AAStocks, "700,B", {}},
      {P::AAStocks, "700,B,1e99", {}},
      {P::AAStocks, "host/x?a,B,388.2", {}},
      {P::AAStocks, "7\"/><ORDERS_CREATE,B,1", {}},
      {P::MegaHub, "T#700;388.2;B", {}},
      {P::ETNet, "X,5,1,62.45", {}},
      {P::ETNet, "QUORVIN,5,B,62.45", {}},
      {P::Delayed, "700,B,388.2", {}},
  };
  for (const auto& one : cases) EXPECT_EQ(readTitleToken(one.provider, one.title), one.token) << one.title;
}

class QuotePage : public InformationFixture {};

TEST_F(QuotePage, OpensWhenItsAddressComesLate) {
  for (const auto& [kind, setting] :
       {std::pair{WindowKind::RealTimeQuoteView, "QuoteURL_Delay"}, {WindowKind::QuoteGlobalView, "QuoteURL_Global"}}) {
    const QWidget& view = openView(kind);
    const auto& page = *view.findChild<QTextBrowser*>();  // there is no engine
    EXPECT_EQ(page.toPlainText(), "");
    file("GENERALSETTINGS_LISTSELECTED", QByteArray("<ANSWERS><ROW SettingCategory='SYSTEM' SettingName='") + setting +
                                             "' SettingValue='https://late.example/'/></ANSWERS>");
    EXPECT_TRUE(waitFor([&] { return page.toHtml().contains("https://late.example/"); })) << setting;
  }
}

TEST_F(QuotePage, IsThatOfTheSubscriptionAlsoWhenThisComesLate) {
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingCategory='SYSTEM' SettingName='QuoteURL_Delay' SettingValue='https://late.example/'/>"
       "<ROW SettingCategory='SYSTEM' SettingName='QuoteURL_MegaHub' SettingValue='https://hub.example/'/></ANSWERS>");
  const auto& page = *openView(WindowKind::RealTimeQuoteView).findChild<QTextBrowser*>();
  EXPECT_TRUE(waitFor([&] { return page.toHtml().contains("https://late.example/"); }));
  app.m_mainStorage.accounts.RequestAll("U1");
  file("ACCOUNTQUOTE_LISTSINGLE", "<ANSWER AccountID='U1' QuoteProvider='MegaHub' WithinRanage='Y'/>");
  EXPECT_TRUE(waitFor([&] { return !page.toHtml().contains("https://late.example/"); }));
}

// The engine passes the click on when nobody is clicking any more.
TEST_F(QuotePage, AWindowThatWasClickedForComesToTheFrontAndNoOther) {
  for (const bool isByUser : {false, true}) {
    const CProcessorView& view = openView(WindowKind::RealTimeQuoteView);
    const platform::MdiFrame* page = view.GetParentFrame();
    ASSERT_EQ(app.mainFrame().desktop().activeFrame(), page);
    const WindowWish wish{.address = QUrl("https://late.example/"), .isByUser = isByUser};
    hands::byItself([&] { view.findChild<WebPage*>()->makeWindow(wish); });
    settle();
    EXPECT_EQ(app.mainFrame().desktop().activeFrame() == page, !isByUser);
  }
}

TEST_F(QuotePage, OfAZoneThatIsNotOnTheScreenWaitsUntilItIsSeen) {
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingCategory='SYSTEM' SettingName='QuoteURL_Global' SettingValue='https://us.example/'/>"
       "</ANSWERS>");
  CChildFrame* frame = app.m_windows.openOrRaise(WindowKind::QuoteGlobalView, {});
  frame->hide();
  settle();
  const auto& page = *frame->findChild<QTextBrowser*>();
  EXPECT_EQ(page.toPlainText(), "");
  frame->show();
  EXPECT_TRUE(waitFor([&] { return page.toHtml().contains("https://us.example/"); }));

  const QString inEnglish = page.toPlainText();
  frame->hide();
  speak(1);
  EXPECT_EQ(page.toPlainText(), inEnglish);
  frame->show();
  EXPECT_TRUE(waitFor([&] { return page.toPlainText() != inEnglish; })) << "It must follow the program's language";
}

}  // namespace
