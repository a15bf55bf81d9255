// From moving prices to orders, in the whole program at the practice market.
#include <QTest>

#include "controls/grid/GridView.h"
#include "orders/confirm/COrderConfirm.h"
#include "platform/windows/KeyboardPlace.h"
#include "program/Journey.h"
#include "quotes/greymarket/MartOrderBox.h"
#include "quotes/lists/QuoteColumns.h"
#include "quotes/oddlot/AutoTradeBar.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/CodeEdit.h"
#include "resources/Text.h"
#include "shell/views/CChildFrame.h"
#include "support/PadControls.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

class QuoteJourney : public JourneyFixture {
 protected:
  // At an empty desktop, in a market in which nothing moves by itself.
  void journey(std::function<void()> steps, const QStringList& switches = {}) {
    market.run([](PracticeMarket& m) {
      m.tellsOfHolidays = false;
      m.feed.oddLots().stirsByItself = false;
      m.orders.stepMs = 5;
      m.settings.of(u"880101"_s)[u"HV_W_Wnd"_s] = u";Y"_s;
    });
    registerFor(u"DEMO"_s);
    Program whole(switches);
    program = &whole;
    whole.run([&] {
      whole.logOn(u"888888"_s);
      whole.acceptRisks();
      theApp().mainFrame().showNormal();
      theApp().mainFrame().resize(1440, 900);
      whole.alerts.take();
      steps();
    });
  }

  CChildFrame& openOn(WindowKind kind, const char* code = nullptr) {
    CChildFrame& frame = *theApp().OpenWindow(kind);
    if (!code) return frame;
    auto* edit = frame.findChild<CodeEdit*>();
    QTest::keyClicks(edit, QLatin1String(code));
    theApp().mainFrame().activateWindow();
    EXPECT_TRUE(Script::waits([&] { return edit->hasFocus(); }));
    QTest::keyClick(theApp().mainFrame().windowHandle(), Qt::Key_Return);
    return frame;
  }
  // Gives back the ask that goes with it.
  double move(const char* exchange, const char* symbol, double price) {
    return market.run([&](PracticeMarket& m) {
      Instrument& instrument = *m.instruments.find(QLatin1String(exchange), QLatin1String(symbol));
      m.prices.move(instrument, toPrice(price));
      return toDouble(instrument.quote.ask);
    });
  }
  quint64 offerOddLot(double price, int quantity) {
    return market.run([&](PracticeMarket& m) {
      return m.feed.oddLots().add(*m.instruments.find(u"HKG"_s, u"00700"_s),
                                  {.isBuy = false, .price = toPrice(price), .quantity = quantity, .broker = 1485});
    });
  }
  static bool asks(const QWidget& window, double price) {
    return Script::waits([&] { return window.findChildren<BestPrice*>().last()->text() == quotedPrice(price); });
  }
  static QString cellText(const GridView& list, int row, int column) {
    return list.model()->index(row, column).data().toString();
  }
  static void clickCell(GridView& list, int row, int column) {
    Script::act(&list, [&list, row, column] {
      QTest::mouseClick(list.viewport(), Qt::LeftButton, {},
                        list.visualRect(list.model()->index(row, column)).center());
    });
  }
  static bool buyPadGets(Zone zone, const char* code, double price) {
    return Script::waits([&] {
      auto* pad = dynamic_cast<COrderTicketView*>(orderOpeners().orderWindows(zone).target(BuySide));
      return pad && PadControls(*pad).code().text() == QLatin1String(code) &&
             PadControls(*pad).price().value() == price;
    });
  }
  void confirm() {
    auto* dialog = program->await<COrderConfirm>();
    Script::act(dialog, [dialog] { dialog->accept(); });
  }
  // Of the orders that have reached the market, one line each.
  std::string ordersSent(std::initializer_list<const char*> attributes) {
    QStringList lines;
    for (const QString& order : received("ORDERS_CREATE")) {
      QStringList values;
      for (const char* attribute : attributes) values << XmlNode::parse(order).attr(attribute);
      lines << values.join(u' ');
    }
    return lines.join(u"; ").toStdString();
  }
  bool fillsCome(int count) {
    const auto isFilled = [](const Order& order) { return order.status == OrderStatus::Filled; };
    return Script::waits([&] {
      return market.run([&](PracticeMarket& m) { return std::ranges::count_if(m.orders.all(), isFilled) == count; });
    });
  }

  Program* program = nullptr;
};

}  // namespace

TEST_F(QuoteJourney, TheMiniQuoteMovesAndItsAskFillsABuyPad) {
  journey([&] {
    CChildFrame& mini = openOn(WindowKind::MiniQuoteView, "728");
    ASSERT_TRUE(Program::reads(mini, u"PEARL RIVER POWER"_s));
    const double ask = move("HKG", "00728", 42);
    ASSERT_TRUE(asks(mini, ask));
    ASSERT_TRUE(Script::waits([] { return theApp().m_mainStorage.symbols.GetSymbol(u"00728"_s, u"HKG"_s); }));
    auto* best = mini.findChildren<BestPrice*>().last();
    QTest::mouseClick(best, Qt::LeftButton);  // the second click has to reach what the first has reached
    QTest::mouseDClick(best, Qt::LeftButton);
    EXPECT_TRUE(buyPadGets(Zone::HongKong, "00728", ask));

    theApp().StopThreads();  // with the window still open
    EXPECT_TRUE(
        Script::waits([&] { return market.run([](PracticeMarket& m) { return m.distributor.clients() == 0; }); }));
  });
}

TEST_F(QuoteJourney, EachListFillsAPadOfItsZone) {
  journey([&] {
    const struct {
      WindowKind kind;
      Zone zone;
      const char *exchange, *symbol;
      double price;
    } lists[] = {{WindowKind::MultiQuoteView, Zone::HongKong, "SZSE", "000651", 44.1},
                 {WindowKind::USQuoteView, Zone::Global, "USEX", "BLDR.B", 455.5}};
    for (const auto& one : lists) {
      CChildFrame& frame = openOn(one.kind, one.symbol);
      GridView& list = *frame.findChild<GridView*>();
      ASSERT_TRUE(Script::waits([&] { return cellText(list, 0, quoteColumn::Symbol) == QLatin1String(one.symbol); }));
      const double ask = move(one.exchange, one.symbol, one.price);
      const QString shown = FormatNumber(ask, one.zone.priceDecimals(), true);
      ASSERT_TRUE(Script::waits([&] { return cellText(list, 0, quoteColumn::Ask) == shown; }));
      clickCell(list, 0, quoteColumn::Ask);
      EXPECT_TRUE(buyPadGets(one.zone, one.symbol, ask)) << one.symbol;
      frame.closeFrame();
      EXPECT_TRUE(Script::waits([&] { return market.run([](PracticeMarket& m) { return m.feed.clients() == 0; }); }));
      QTest::qWait(
          int(platform::kTimeToSee.count()));  // an Enter at once would be meant for the window that has closed
    }
  });
}

TEST_F(QuoteJourney, OddLotsAreBoughtByHandAndAutomatically) {
  journey(
      [&] {
        const quint64 first = offerOddLot(400, 30);
        CChildFrame& frame = openOn(WindowKind::OddLotEnquiryView, "700");
        ASSERT_TRUE(Program::reads(frame, u"TENFOLD"_s) && Program::reads(frame, u"418.200"_s));
        GridView& offers = *frame.findChildren<GridView*>().last();
        ASSERT_TRUE(Script::waits([&] { return cellText(offers, 0, 1) == u"400.000"; }));
        clickCell(offers, 0, 0);
        confirm();
        ASSERT_TRUE(fillsCome(1));
        EXPECT_TRUE(Script::waits([&] { return cellText(offers, 0, 1) != u"400.000"; }));

        const auto limits = frame.findChildren<AutoTradeBar*>().last()->findChildren<CFloatEdit*>();
        limits[0]->SetValue(405);
        limits[2]->SetValue(50);
        program->press(frame, Text::AutoBuy);
        ASSERT_TRUE(Script::waits([&] { return !limits[0]->isEnabled(); }));
        const quint64 second = offerOddLot(401, 20), third = offerOddLot(401, 20);
        ASSERT_TRUE(fillsCome(3));
        EXPECT_EQ(
            ordersSent({"BuySell", "Qty", "OrderType", "InputType", "ConfirmBox", "MatchingRefNo", "CounterPartyID"}),
            u"B 30 PL S 1 %1 1485; B 20 PL S 0 %2 1485; B 20 PL S 0 %3 1485"_s.arg(first)
                .arg(second)
                .arg(third)
                .toStdString());

        refuseNext("ORDERS_CREATE", u"Not today"_s);
        offerOddLot(402, 10);
        EXPECT_TRUE(Script::waits([&] {
          return std::ranges::any_of(frame.findChildren<QLabel*>(),
                                     [](auto* l) { return l->text().contains(u"Not today"); });
        }));
        EXPECT_TRUE(program->alerts.take().isEmpty());
      },
      {u"-ODD"_s});
}

TEST_F(QuoteJourney, TheMartChecksAnOrderAndSendsItThroughItsBroker) {
  journey([&] {
    CChildFrame& mart = openOn(WindowKind::CorvanMartQuoteView);
    MartOrderBox& box = *mart.findChild<MartOrderBox*>();
    const double ask = move("HKG", "08811", 3.4);
    ASSERT_TRUE(asks(mart, ask));
    const struct {
      double price, quantity;
      int alert;
    } wrong[] = {{0, 0, Text::FillInPrice},
                 {3.401, 0, Text::PriceNotOnSpread},
                 {3.4, 0, Text::FillInQuantity},
                 {3.4, 3000, Text::NotWholeLots}};
    for (const auto& order : wrong) {
      box.SetPrice(order.price);
      box.setQuantity(order.quantity);
      program->press(mart, Text::Buy);
      EXPECT_EQ(program->hears(), QStringList(program->text(order.alert))) << order.alert;
      ASSERT_TRUE(Script::waits([] { return !platform::frontDialog(); }));
    }

    QTest::mouseClick(mart.findChildren<BestPrice*>().last(), Qt::LeftButton);
    box.setQuantity(4000);
    refuseNext("ORDERS_CREATE", u"Not today"_s);
    program->press(mart, Text::Buy);
    confirm();
    EXPECT_TRUE(program->hears().join(u"").contains(u"Not today"));
    ASSERT_TRUE(Script::waits([] { return !platform::frontDialog(); }));
    ASSERT_EQ(box.price(), ask) << "it stays to be corrected";
    box.setQuantity(2000);
    market.run([](PracticeMarket& m) { m.faults.answers.push_back({.request = u"ORDERS_CREATE"_s, .delayMs = 2000}); });
    program->press(mart, Text::Buy);
    confirm();
    // Whoever presses again meanwhile places no second one.
    program->press(mart, program->text(Text::Buy) + u"\r\n"_s + program->text(Text::SendingOrder));
    EXPECT_FALSE(platform::frontDialog());
    EXPECT_TRUE(Script::waits([&] { return box.price() == 0 && box.quantity() == 0; }));
    EXPECT_EQ(ordersSent({"Symbol", "BuySell", "Qty", "Price", "OrderType", "InputType", "GMBrk"}),
              u"08811 B 4000 %1 EL G C; 08811 B 2000 %1 EL G C"_s.arg(ask, 0, 'f', 4).toStdString());
  });
}
