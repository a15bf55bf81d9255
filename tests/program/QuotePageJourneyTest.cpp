// Quote pages of the practice market in the real web engine, and what a click on them does.
#include <QSignalSpy>
#include <QTest>

#include "controls/edit/CFloatEdit.h"
#include "orders/pad/OrderButton.h"
#include "platform/windows/KeyboardPlace.h"
#include "program/Journey.h"
#include "quotes/browser/CAAStockBigDlg.h"
#include "resources/Text.h"
#include "shell/frame/ScreenLock.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "support/BrowserWatch.h"
#include "web/WebPage.h"

using namespace Qt::StringLiterals;

namespace {

class QuotePageJourney : public JourneyFixture {
 protected:
  QuotePageJourney() { qputenv("HALVEX_PLUGINS", (QCoreApplication::applicationDirPath() + "/../src").toUtf8()); }
  ~QuotePageJourney() override { qunsetenv("HALVEX_PLUGINS"); }

  // At a desktop with the full pad and the quote page beside it. Not the quick pad: it shows a clicked price only until
  // the market has answered with its own.
  void journey(const QString& provider, const QMap<QString, QString>& options, const std::function<void()>& steps) {
    market.run([&](PracticeMarket& m) {
      // It is asked for each of the two zones.
      m.faults.answers.assign(2,
                              {.request = u"ACCOUNTQUOTE_LISTSINGLE"_s,
                               .instead = u"<ANSWER API='ACCOUNTQUOTE_LISTSINGLE' AccountID='880101' QuoteID='880101' "
                                          "PIN='practice' WithinRanage='Y' QuoteProvider='"_s +
                                          provider + u"'/>"_s});
      auto& settings = m.settings.of(u"880101"_s);
      settings[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK,HV_W_RTQVw;Y"_s;
      settings[u"HV_POS_OrdInputHK_0"_s] = u"0,0,200,300;0;Y;Y"_s;
      settings[u"HV_POS_RTQVw"_s] = u"0,640,400,1280;0"_s;
      for (const QString& name : options.keys()) settings[name] = options[name];
    });
    registerFor(u"DEMO"_s);
    Program whole;
    program = &whole;
    whole.run([&] {
      whole.logOn(u"888888"_s);
      whole.acceptRisks();
      frame().showNormal();
      frame().resize(1400, 900);
      frame().activateWindow();
      steps();
    });
  }
  CMainFrame& frame() { return program->app().mainFrame(); }
  QList<WebPage*> pages() { return frame().findChildren<WebPage*>(); }

  static const QObject* engineOf(const WebPage& page) {
    const QObjectList parts = page.findChildren<QObject*>();
    return *std::ranges::find_if(parts, [](QObject* part) { return part->inherits("QWebEnginePage"); });
  }

  // The best bid and the best ask wear the colours of Buy and Sell. Null until they are painted.
  QPoint placeOf(const QColor& colour) {
    if (pages().isEmpty()) return {};
    const QImage picture = pages().last()->grab().toImage();
    for (int y = 0; y < picture.height(); y += 2)
      for (int x = 0; x < picture.width(); x += 2)
        if (picture.pixel(x, y) == colour.rgb()) return {x + 4, y + 6};
    return {};
  }
  void click(const QPoint& inPage) { click(*pages().last(), inPage); }
  void click(QWidget& widget, const QPoint& place) {
    Script::act(&frame(), [this, at = widget.mapTo(&frame(), place)] {
      QTest::mouseMove(frame().windowHandle(), at);
      QTest::mouseClick(frame().windowHandle(), Qt::LeftButton, {}, at);
    });
  }
  void awaitPrices() {
    if (!Script::waits([&] { return !placeOf(look::kSell).isNull(); }, 60000))
      throw Script::Stop{"The page shows no prices"};
  }
  void clickAsk() { awaitPrices(), click(placeOf(look::kSell)); }
  void clickBid() { awaitPrices(), click(placeOf(look::kBuy)); }
  // A hand rests on it first.
  void clickLink() {
    awaitPrices();
    const QSignalSpy pointed(engineOf(*pages().last()), SIGNAL(linkHovered(QString)));
    const QPoint link(pages().last()->width() - 30, 15);
    Script::act(&frame(), [&] { QTest::mouseMove(frame().windowHandle(), pages().last()->mapTo(&frame(), link)); });
    Script::waits([&] { return !pointed.isEmpty() && !pointed.last()[0].toString().isEmpty(); });
    click(link);
  }

  // A click there fills in a price after 0.6 seconds: of the stock 00005, then 00006 and so on.
  void openSlowPage() {
    awaitPrices();
    market.run([](PracticeMarket& m) {
      m.web.put(u"/slow"_s, R"page(<body style="background: #e69e96"><script>
        let code = 5;
        onclick = () => { const title = `T#${code++};51.5;B`; setTimeout(() => document.title = title, 600) }
        </script>)page");
    });
    Script::act(&frame(),
                [this] { pages().first()->load(QUrl(u"http://127.0.0.1:%1/slow"_s.arg(market.ports().web))); });
    if (!Script::waits([&] { return placeOf(look::kSell) == QPoint(4, 6); })) throw Script::Stop{"No slow page"};
  }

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
    return Script::waits(
        [&] { return padField(price) && std::ranges::any_of(frame().findChildren<QLineEdit*>(), hasCode); });
  }

  Program* program = nullptr;
};

TEST_F(QuotePageJourney, AClickOnAPriceFillsThePadEachTimeAndPlacesNothing) {
  journey("AAStocks", {}, [&] {
    const Quote quote = quoteOf("00700");
    awaitPrices();
    const QSignalSpy titles(pages().first(), &WebPage::titleChanged);
    clickAsk();
    ASSERT_TRUE(padGets("00700", quote.ask));
    // Until the page has forgotten its title, the same price is no news. No hand is quicker than that, but a test is.
    ASSERT_TRUE(Script::waits([&] { return titles.size() >= 2; }));
    padField(quote.ask)->SetValue(1);
    clickAsk();
    EXPECT_TRUE(padGets("00700", quote.ask));
    clickBid();
    EXPECT_TRUE(padGets("00700", quote.bid));
    EXPECT_EQ(timesAsked("ORDERS_CREATE"), 0);
  });
  EXPECT_FALSE(logged().join(u' ').contains(u"password"));
}

TEST_F(QuotePageJourney, APageIsAsLargeAsTheUserHadMadeItWhenTheLayoutWasSaved) {
  for (const char* provider : {"AAStocks", "ETNet"})  // ETNet opens a second page in front of the first
    journey(provider, {{u"HV_POS_RTQVw"_s, u"0,640,400,1280;0;150"_s}}, [&] {
      awaitPrices();
      EXPECT_DOUBLE_EQ(pages().last()->zoom(), 1.5) << provider;
      pages().last()->setZoom(1.25);
      frame().SaveLayout();
      const CAccountSettings* saved = program->app().m_mainStorage.accounts.GetSetting(u"HV_POS_RTQVw"_s);
      EXPECT_TRUE(saved->SettingValue.endsWith(u";0;125"_s)) << qPrintable(saved->SettingValue);
    });
}

TEST_F(QuotePageJourney, WhoBuysBeforeASlowPageHasFilledThePadIsShownTheOrderThatStandsThere) {
  journey("AAStocks", {{u"HV_OPT_CONFIRM_FLAG"_s, u"NNN"_s}}, [&] {
    clickAsk();
    ASSERT_TRUE(padGets("00700", quoteOf("00700").ask));
    const auto buttons = frame().findChildren<OrderButton*>();
    const auto buy = std::ranges::find_if(
        buttons, [](const OrderButton* one) { return one->isVisible() && one->text().startsWith(textOf(Text::Buy)); });
    ASSERT_NE(buy, buttons.end());
    Script::waits([] { return false; }, 700);  // the quantity, too, has been seen
    click(**buy, (*buy)->rect().center());
    ASSERT_TRUE(isAsked("ORDERS_CREATE")) << "a price that has come is bought at once";
    ASSERT_TRUE(Script::waits([&] { return !padField(quoteOf("00700").ask); }));

    clickAsk();
    ASSERT_TRUE(padGets("00700", quoteOf("00700").ask));
    openSlowPage();
    click({100, 100});
    click(*padField(quoteOf("00700").ask), {10, 5});
    click(**buy, (*buy)->rect().center());
    EXPECT_TRUE(Script::waits([&] { return platform::frontDialog(); }));
    EXPECT_EQ(timesAsked("ORDERS_CREATE"), 1);
  });
}

TEST_F(QuotePageJourney, WhatASlowPageFillsInIsThePriceThatWasClickedLast) {
  journey("AAStocks", {}, [&] {
    openSlowPage();
    click({100, 100});
    click({100, 100});
    EXPECT_TRUE(padGets("00006", toPrice(51.5)));

    click({100, 100});
    program->choose(Command::About);
    ASSERT_TRUE(Script::waits([&] { return platform::frontDialog(); }));
    Script::waits([] { return false; }, 900);
    program->press(Qt::Key_Escape);
    EXPECT_TRUE(padGets("00007", toPrice(51.5))) << "the price has waited until the dialog had closed";
  });
}

TEST_F(QuotePageJourney, WhatIsTypedIntoThePageIsNoHotkeyAndItsPricesMove) {
  journey("AAStocks", {{u"HV_KEYSTROKE_WINDOWS"_s, u"5,ORDERBOOK;Ctrl+B,ORDERBOOK;"_s}}, [&] {
    awaitPrices();
    click({40, 15});
    program->press(Qt::Key_5);
    program->press(Qt::Key_Return);
    market.run([](PracticeMarket& m) { m.prices.move(*m.instruments.find(u"HKG"_s, u"00005"_s), toPrice(91.5)); });
    const Price ask = quoteOf("00005").ask;
    // The page asks for prices once a second.
    EXPECT_TRUE(Script::waits([&] { return clickAsk(), Script::waits([&] { return padField(ask); }, 500); }));
    EXPECT_FALSE(program->app().m_orderBooksHK.GetActiveWindow());
    click({40, 15});
    program->press(Qt::Key_B, Qt::ControlModifier);
    EXPECT_TRUE(Script::waits([&] { return program->app().m_orderBooksHK.GetActiveWindow(); }));
  });
}

TEST_F(QuotePageJourney, APageOfAnotherHostFillsNoPad) {
  journey("AAStocks", {}, [&] {
    awaitPrices();
    const QUrl stranger(u"http://localhost:%1/stranger"_s.arg(market.ports().web));
    market.run(
        [](PracticeMarket& m) { m.web.put(u"/stranger"_s, "<script>document.title = 'T#700;123.4;B'</script>"); });
    Script::act(&frame(), [&] { pages().last()->load(stranger); });
    EXPECT_TRUE(Script::waits([&] { return logged().join(u' ').contains(u"fills no pad"); }));
    EXPECT_FALSE(padField(toPrice(123.4)));
  });
}

TEST_F(QuotePageJourney, APriceIsWholeOrNotThereHoweverNarrowThePageIs) {
  market.run([](PracticeMarket& m) {
    m.web.put(u"/widths"_s, R"page(<body><script>
      const faults = [], widths = [360, 460, 461, 525, 526, 695, 696, 840];
      let left = widths.length;
      for (const width of widths) {
        const frame = document.createElement('iframe');
        frame.style = `width: ${width}px; border: 0`;
        frame.src = '/quote/window?provider=AAStocks';
        frame.onload = () => {
          const cells = [...frame.contentDocument.querySelectorAll('#all td')].filter(cell => cell.cellIndex != 1);
          if (!cells.length || cells.some(cell => cell.scrollWidth > cell.clientWidth)) faults.push(width);
          if (!--left) document.title = 'cut at: ' + faults.sort();
        };
        document.body.append(frame);
      }
    </script>)page");
  });
  journey("AAStocks", {}, [&] {
    awaitPrices();
    const QSignalSpy titles(pages().first(), &WebPage::titleChanged);
    const QUrl widths(u"http://127.0.0.1:%1/widths"_s.arg(market.ports().web));
    Script::act(&frame(), [&] { pages().first()->load(widths); });
    const auto told = [&] { return titles.isEmpty() ? QString() : titles.last()[0].toString(); };
    Script::waits([&] { return told().startsWith(u"cut at"); });
    EXPECT_EQ(told().toStdString(), "cut at:");
  });
}

TEST_F(QuotePageJourney, NotEvenAClickLetsAPageStartAnotherProgram) {
  market.run([](PracticeMarket& m) {
    m.web.put(u"/starter"_s, R"page(<body style="background: #e69e96" onclick="frames[0].location = 'mailto:x';
        setTimeout(() => document.title = 'done', 300)"><iframe hidden></iframe><p style="height: 90vh">)page");
  });
  BrowserWatch outside;
  journey("AAStocks", {}, [&] {
    awaitPrices();
    QSignalSpy titles(pages().first(), &WebPage::titleChanged);
    const QUrl starter(u"http://127.0.0.1:%1/starter"_s.arg(market.ports().web));
    Script::act(&frame(), [&] { pages().first()->load(starter); });
    ASSERT_TRUE(Script::waits([&] { return placeOf(look::kSell) == QPoint(4, 6); }));
    click({100, 100});
    ASSERT_TRUE(Script::waits([&] { return titles.contains({u"done"_s}); }));
    EXPECT_TRUE(outside.take().isEmpty());
  });
}

TEST_F(QuotePageJourney, TheDelayedPageFollowsTheLanguageAndItsLinksOpenInTheBrowser) {
  BrowserWatch browser;
  journey("", {}, [&] {
    awaitPrices();
    clickLink();
    EXPECT_TRUE(Script::waits([&] { return browser.take().value(0).contains(u"/page/termsOfUse"); }));
    EXPECT_EQ(pages().size(), 1);
    program->choose(Command::SimplifiedChinese);
    EXPECT_TRUE(Script::waits([&] { return pages().first()->address().query() == u"lang=cn"; }));

    const QUrl chart(u"http://127.0.0.1:%1/chart"_s.arg(market.ports().web));
    market.run([](PracticeMarket& m) {
      m.web.put(u"/chart"_s, R"page(<a href="javascript://" onclick="setTimeout(() => window.open('/page/pay'), 300)"
          style="position: fixed; inset: 0; background: #e69e96"></a>)page");
    });
    Script::act(&frame(), [&] { pages().first()->load(chart); });
    ASSERT_TRUE(Script::waits([&] { return placeOf(look::kSell).x() == 4; }));
    click({100, 100});
    EXPECT_TRUE(Script::waits([&] { return pages().size() == 2; }));
  });
}

TEST_F(QuotePageJourney, ASubscribedPageStaysAsItIsWhenTheLanguageChanges) {
  journey("AAStocks", {}, [&] {
    awaitPrices();
    const QSignalSpy loads(engineOf(*pages().first()), SIGNAL(loadStarted()));
    program->choose(Command::SimplifiedChinese);
    EXPECT_FALSE(Script::waits([&] { return !loads.isEmpty(); }, 1000));
    EXPECT_TRUE(Program::reads(frame(), textOf(Text::PageInOtherLanguage)));
    program->press(frame(), Text::RefreshButton);
    EXPECT_TRUE(Script::waits([&] { return !loads.isEmpty(); }));
  });
}

TEST_F(QuotePageJourney, TheDelayedPagesLinksStayInTheProgramForWhoWantsNoBrowser) {
  BrowserWatch browser;
  journey("", {{u"HV_OPT_NO_REALTIME_QUOTE_POP"_s, u"Y"_s}}, [&] {
    clickLink();
    EXPECT_TRUE(Script::waits([&] { return pages().size() == 2; }));
    EXPECT_TRUE(browser.take().isEmpty());
  });
}

TEST_F(QuotePageJourney, MegaHubFillsThePadUnlessTheUserHasSwitchedThatOff) {
  const QString option = u"HV_OPT_MEGA_DISABLE_ORDER_FILL_PRICE"_s;
  journey("MegaHub", {{option, u"Y"_s}}, [&] {
    awaitPrices();
    const Quote quote = quoteOf("00700");
    const QSignalSpy titles(pages().first(), &WebPage::titleChanged);
    clickAsk();
    ASSERT_TRUE(Script::waits([&] { return titles.size() >= 2; }));              // the price, and that it is forgotten
    EXPECT_NE(frame().desktop().activeFrame()->findChild<WebPage*>(), nullptr);  // no pad has come forward
    program->app().m_mainStorage.accounts.SetSetting(option, u"N"_s);
    program->app().m_mainStorage.options.LoadFromSettings();
    clickBid();
    EXPECT_TRUE(padGets("00700", quote.bid));
  });
}

TEST_F(QuotePageJourney, ETNetsPageStandsInFrontOfTheOneThatOpensItAndReportsThroughThat) {
  journey("ETNet", {}, [&] {
    clickBid();
    EXPECT_EQ(pages().size(), 2);
    EXPECT_TRUE(padGets("00700", quoteOf("00700").bid));
    EXPECT_EQ(frame().desktop().frames().size(), 2u);  // the pad and the quotes

    program->choose(Command::SimplifiedChinese);
    const QPointer<WebPage> before = pages().last();
    program->press(*before, Text::RefreshButton);
    ASSERT_TRUE(Script::waits([&] { return !before && pages().size() == 2; }, 60000));
    clickAsk();
    EXPECT_TRUE(padGets("00700", quoteOf("00700").ask)) << "in the new language";
  });
}

TEST_F(QuotePageJourney, AScriptOpensOnlyAFewWindowsAndLeavesTheKeyboardInThePad) {
  market.run([](PracticeMarket& m) {
    m.web.put(u"/many"_s, "<script>for (let i = 0; i < 20; ++i) open('/page/pay'); document.title = 'done'</script>");
  });
  journey("AAStocks", {}, [&] {
    clickAsk();
    ASSERT_TRUE(padGets("00700", quoteOf("00700").ask));
    const platform::MdiFrame* pad = frame().desktop().activeFrame();
    bool isDone = false;
    const QObject listener;
    QObject::connect(pages().first(), &WebPage::titleChanged, &listener,
                     [&](const QString& title) { isDone |= title == u"done"; });
    const QUrl many(u"http://127.0.0.1:%1/many"_s.arg(market.ports().web));
    Script::act(&frame(), [&] { pages().first()->load(many); });
    ASSERT_TRUE(Script::waits([&] { return isDone; }, 60000));
    EXPECT_EQ(pages().size(), 4);
    EXPECT_TRUE(pad->isAncestorOf(QApplication::focusWidget()));
  });
}

TEST_F(QuotePageJourney, WindowsThatWereClosedDoNotComeAgainUntilTheUserClicks) {
  const QByteArray script = "<script>setInterval(() => window.open('/page/pay'), 20)</script>";
  market.run([&](PracticeMarket& m) {
    m.web.put(u"/again"_s, "<body style='background: " + QByteArray(look::kSell.name().toLatin1()) + "'>" + script);
  });
  journey("AAStocks", {}, [&] {
    awaitPrices();
    int opened = 0;
    const auto closeAll = [&] {
      for (WebPage* page : pages().mid(1)) {
        ++opened;
        Script::act(&frame(), [page] { dynamic_cast<CProcessorView*>(page->parent())->GetParentFrame()->close(); });
      }
    };
    // Waits for so many, and then whether more come.
    const auto opens = [&](int expected) {
      opened = 0;
      Script::waits([&] { return closeAll(), opened >= expected; });
      Script::waits([&] { return closeAll(), false; }, 1000);
      return opened;
    };
    const QUrl again(u"http://127.0.0.1:%1/again"_s.arg(market.ports().web));
    Script::act(&frame(), [&] { pages().first()->load(again); });
    EXPECT_EQ(opens(3), 3);
    click({100, 100});
    EXPECT_GT(opens(1), 0);
    EXPECT_EQ(opens(0), 0);
  });
}

TEST_F(QuotePageJourney, TheBigWindowTakesThePlaceOfThePage) {
  journey("AAStocks", {{u"HV_OPT_AASTOCK_BIG_QUOTE_OUTSIDE"_s, u"Y"_s}}, [&] {
    clickLink();
    const auto* big = program->await<CAAStockBigDlg>();
    ASSERT_TRUE(Script::waits([&] { return pages().size() == 1; }));
    EXPECT_EQ(pages().first()->window(), big);
    awaitPrices();
    Script::act(&frame(), [&] { frame().screenLock().lock(); });
    EXPECT_FALSE(big->isVisible()) << "a locked screen shows nothing of the program";
    Script::act(&frame(), [&] { frame().screenLock().unlock(); });
    EXPECT_TRUE(big->isVisible());
  });
}

}  // namespace
