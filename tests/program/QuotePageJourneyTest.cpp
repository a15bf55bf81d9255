// Quote pages of the practice market in the real web engine, and what a click on them does.
#include <QTest>

#include "controls/edit/CFloatEdit.h"
#include "program/Journey.h"
#include "quotes/browser/CAAStockBigDlg.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "web/WebPage.h"

using namespace Qt::StringLiterals;

namespace {

class QuotePageJourney : public JourneyFixture {
 protected:
  struct Subscriber {
    const char *logonId = "DEMO", *pin = "888888", *accountId = "880101";
  };

  QuotePageJourney() { qputenv("HALVEX_PLUGINS", (QCoreApplication::applicationDirPath() + "/../src").toUtf8()); }
  ~QuotePageJourney() override { qunsetenv("HALVEX_PLUGINS"); }

  // At a desktop with a pad and the quote page beside it.
  void journey(const Subscriber& user, const QMap<QString, QString>& options, const std::function<void()>& steps) {
    registerFor(user.logonId);
    market.run([&](PracticeMarket& m) {
      m.prices.freeze(true);
      auto& settings = m.settings.of(user.accountId);
      settings[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK3,HV_W_RTQVw;Y"_s;
      settings[u"HV_POS_OrdInputHK3_0"_s] = u"0,0,200,300;0;Y;Y"_s;
      settings[u"HV_POS_RTQVw"_s] = u"0,320,400,960;0"_s;
      for (const QString& name : options.keys()) settings[name] = options[name];
    });
    Program whole;
    program = &whole;
    whole.run([&] {
      whole.logOn(user.pin);
      whole.acceptRisks();
      frame().showNormal();
      frame().resize(1400, 900);
      frame().activateWindow();
      steps();
    });
  }
  CMainFrame& frame() { return program->app().mainFrame(); }
  QList<WebPage*> pages() { return frame().findChildren<WebPage*>(); }

  // The best bid and the best ask wear the colours of Buy and Sell. Null until they are painted.
  QPoint placeOf(const QColor& colour) {
    if (pages().isEmpty()) return {};
    const QImage picture = pages().last()->grab().toImage();
    for (int y = 0; y < picture.height(); y += 2)
      for (int x = 0; x < picture.width(); x += 2)
        if (picture.pixel(x, y) == colour.rgb()) return {x + 4, y + 6};
    return {};
  }
  void click(const QPoint& inPage) {
    Script::act(&frame(), [this, at = pages().last()->mapTo(&frame(), inPage)] {
      QTest::mouseMove(frame().windowHandle(), at);
      QTest::mouseClick(frame().windowHandle(), Qt::LeftButton, {}, at);
    });
  }
  void awaitPrices() {
    if (!Script::waits([&] { return !placeOf(look::kSell).isNull(); }, 60000)) throw Script::Stop{"The page shows no prices"};
  }
  void clickAsk() { awaitPrices(), click(placeOf(look::kSell)); }
  void clickBid() { awaitPrices(), click(placeOf(look::kBuy)); }
  void clickLink() { awaitPrices(), click({pages().last()->width() - 30, 15}); }

  Quote quoteOf(const char* code) {
    return market.run([&](PracticeMarket& m) { return m.instruments.find(u"HKG"_s, code)->quote; });
  }
  CFloatEdit* padField(Price price) {
    for (CFloatEdit* field : frame().findChildren<CFloatEdit*>())
      if (toPrice(field->value()) == price) return field;
    return nullptr;
  }
  bool padGets(const char* code, Price price) {
    const auto hasCode = [&](const QLineEdit* field) { return field->text() == code; };
    return Script::waits([&] { return padField(price) && std::ranges::any_of(frame().findChildren<QLineEdit*>(), hasCode); });
  }

  Program* program = nullptr;
};

TEST_F(QuotePageJourney, AClickOnAPriceFillsThePadEachTimeAndPlacesNothing) {
  journey({}, {}, [&] {
    const Quote quote = quoteOf("00700");
    clickAsk();
    ASSERT_TRUE(padGets("00700", quote.ask));
    padField(quote.ask)->SetValue(1);
    clickAsk();
    EXPECT_TRUE(padGets("00700", quote.ask));
    clickBid();
    EXPECT_TRUE(padGets("00700", quote.bid));
    EXPECT_EQ(timesAsked("ORDERS_CREATE"), 0);
  });
  EXPECT_FALSE(logged().join(u' ').contains(u"password"));
}

TEST_F(QuotePageJourney, WhatIsTypedIntoThePageIsNoHotkeyAndItsPricesMove) {
  journey({}, {{u"HV_KEYSTROKE_WINDOWS"_s, u"5,ORDERBOOK;Ctrl+B,ORDERBOOK;"_s}}, [&] {
    awaitPrices();
    click({40, 15});
    const auto press = [&](Qt::Key key, Qt::KeyboardModifiers held = {}) {
      Script::act(&frame(), [=, this] { QTest::keyClick(frame().windowHandle(), key, held); });
    };
    press(Qt::Key_5);
    press(Qt::Key_Return);
    market.run([](PracticeMarket& m) { m.prices.move(*m.instruments.find(u"HKG"_s, u"00005"_s), toPrice(91.5)); });
    const Price ask = quoteOf("00005").ask;
    // The page asks for prices once a second.
    EXPECT_TRUE(Script::waits([&] { return clickAsk(), Script::waits([&] { return padField(ask); }, 500); }));
    EXPECT_FALSE(program->app().m_orderBooksHK.GetActiveWindow());
    click({40, 15});
    press(Qt::Key_B, Qt::ControlModifier);
    EXPECT_TRUE(Script::waits([&] { return program->app().m_orderBooksHK.GetActiveWindow(); }));
  });
}

TEST_F(QuotePageJourney, APageOfAnotherHostFillsNoPad) {
  journey({}, {}, [&] {
    awaitPrices();
    const QUrl stranger(u"http://localhost:%1/stranger"_s.arg(market.ports().web));
    market.run([](PracticeMarket& m) { m.web.put(u"/stranger"_s, "<script>document.title = 'T#700;123.4;B'</script>"); });
    Script::act(&frame(), [&] { pages().last()->load(stranger); });
    EXPECT_TRUE(Script::waits([&] { return logged().join(u' ').contains(u"fills no pad"); }));
    EXPECT_FALSE(padField(toPrice(123.4)));
  });
}

TEST_F(QuotePageJourney, ETNetOpensItsOwnWindowWhichReportsThroughTheFirst) {
  journey({"SKILLED", "999999", "880109"}, {}, [&] {
    clickBid();
    EXPECT_EQ(pages().size(), 2);
    EXPECT_TRUE(padGets("00700", quoteOf("00700").bid));
  });
}

TEST_F(QuotePageJourney, AScriptOpensOnlyAFewWindowsAndLeavesTheKeyboardInThePad) {
  market.run([](PracticeMarket& m) {
    m.web.put(u"/many"_s, "<script>for (let i = 0; i < 20; ++i) open('/page/pay'); document.title = 'done'</script>");
  });
  journey({}, {}, [&] {
    clickAsk();
    ASSERT_TRUE(padGets("00700", quoteOf("00700").ask));
    const platform::MdiFrame* pad = frame().desktop().activeFrame();
    bool isDone = false;
    const QObject listener;
    QObject::connect(pages().first(), &WebPage::titleChanged, &listener, [&](const QString& title) { isDone |= title == u"done"; });
    const QUrl many(u"http://127.0.0.1:%1/many"_s.arg(market.ports().web));
    Script::act(&frame(), [&] { pages().first()->load(many); });
    ASSERT_TRUE(Script::waits([&] { return isDone; }, 60000));
    EXPECT_EQ(pages().size(), 4);
    EXPECT_TRUE(pad->isAncestorOf(QApplication::focusWidget()));
  });
}

TEST_F(QuotePageJourney, TheBigWindowTakesThePlaceOfThePage) {
  journey({}, {{u"HV_OPT_AASTOCK_BIG_QUOTE_OUTSIDE"_s, u"Y"_s}}, [&] {
    clickLink();
    const auto* big = program->await<CAAStockBigDlg>();
    ASSERT_TRUE(Script::waits([&] { return pages().size() == 1; }));
    EXPECT_EQ(pages().first()->window(), big);
    awaitPrices();
  });
}

}  // namespace
