// A trader who knows the program by heart types one order after the other, without waiting or looking. However slow the
// line is, the market gets what they have typed: each order whole and once, or not at all, and then they are told.
#include "core/XmlNode.h"
#include "program/Journey.h"
#include "shell/views/CChildFrame.h"
#include "support/Hands.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;
using namespace std::string_view_literals;

namespace {

constexpr WindowKind kPadsForHands[] = {
    WindowKind::OrderInputHKG, WindowKind::OrderInputLongHKG, WindowKind::OrderInputQuickHKG,
    WindowKind::OrderInputS1,  WindowKind::OrderInputS2,      WindowKind::OrderInputS3,
    WindowKind::OrderInputS4,  WindowKind::OrderInputS5,      WindowKind::OrderSimpleInputHKGBuy,
};
// Each at the price that comes with its code.
const QStringList kBlindOrders{u"386 4000 at 4.72"_s, u"939 2000 at 6.31"_s, u"1398 3000 at 5.23"_s};

constexpr struct Line {
  const char* late;  // the answers to this request, by so many milliseconds
  int delay;
} kSlowLines[] = {{"nothing", 0}, {"ORDERS_CREATE", 3000}, {"SYMBOL_LISTSINGLE", 300}, {"SYMBOL_GET_MARKETPRICE", 300}};

class FluentTrader : public JourneyFixture {
 protected:
  void trade(const std::function<void()>& steps) {
    market.run([](PracticeMarket& m) {
      m.tellsOfHolidays = false;
      m.prices.freeze(true);
      m.settings.of(u"880101"_s)[u"HV_OPT_CONFIRM_FLAG"_s] = u"NNN"_s;
      m.settings.of(u"880101"_s)[u"HV_KEYSTROKE_ORDERENTRY"_s] = u"F5,ORDERBUY;"_s;
    });
    registerFor(u"DEMO"_s);
    Program whole;
    program = &whole;
    whole.run([&] {
      whole.logOn(u"888888"_s);
      whole.acceptRisks();
      whole.app().mainFrame().CloseAllChildren();
      steps();
    });
  }
  PadControls openPad(WindowKind kind) {
    CMainFrame& main = program->app().mainFrame();
    CChildFrame& window = *program->app().OpenWindow(kind);
    PadControls pad(dynamic_cast<COrderTicketView&>(*window.GetActiveView()));
    main.activateWindow();
    EXPECT_TRUE(Script::waits([&] { return main.isActiveWindow(); }));
    Script::act(&window, [&] {
      window.activate();
      pad.code().setFocus();
    });
    if (pad.view.editorOf(PadField::Side)) pad.choose(pad.field(PadField::Side), u"B"_s);
    return pad;
  }
  static void press(int key, const QString& text = {}) {
    Script::act(qApp, [=] { hands::hold(key, 0, text); });
  }
  static void type(const QString& text) {
    for (const QChar c : text) press(c.unicode(), c);
  }
  // Their hands know how far it is from the code to the quantity.
  int learnWay(WindowKind kind) {
    const PadControls pad = openPad(kind);
    type(u"386"_s);
    press(Qt::Key_Tab);
    EXPECT_TRUE(Script::waits([&] { return pad.price().value() > 0; }));
    int tabs = 1;
    for (; tabs < 20 && !pad.quantity().hasFocus(); ++tabs) press(Qt::Key_Tab);
    EXPECT_TRUE(pad.quantity().hasFocus());
    close(pad);
    return tabs;
  }
  static void close(const PadControls& pad) {
    pad.view.positionKey.clear();
    pad.view.GetParentFrame()->closeFrame();
  }

  Program* program = nullptr;
};

}  // namespace

TEST_F(FluentTrader, TheMarketGetsWhatWasTypedOrTheTraderIsTold) {
  trade([&] {
    for (const WindowKind kind : kPadsForHands) {
      const int tabs = learnWay(kind);
      for (const Line& line : kSlowLines) {
        SCOPED_TRACE(testing::Message() << int(kind) << " with " << line.late << " late");
        market.run([&](PracticeMarket& m) {
          m.faults = {};
          m.faults.answers.push_back({.request = QLatin1String(line.late), .times = 1000, .delayMs = line.delay});
        });
        const qsizetype before = received("ORDERS_CREATE").size();
        std::optional<PadControls> pad(openPad(kind));
        int told = 0;
        for (const QString& order : kBlindOrders) {
          type(order.section(u' ', 0, 0));
          for (int i = 0; i < tabs; ++i) press(Qt::Key_Tab);
          type(order.section(u' ', 1, 1));
          press(Qt::Key_F5);
          if (program->alerts.take().isEmpty()) continue;
          ++told;  // now they look, and begin anew
          close(*pad);
          pad.emplace(openPad(kind));
        }
        QStringList sent;
        const auto isEachAccountedFor = [&] {
          sent = received("ORDERS_CREATE").mid(before);
          return sent.size() + told >= kBlindOrders.size();
        };
        EXPECT_TRUE(Script::waits(isEachAccountedFor, 3000)) << "an order was lost without a word";
        QStringList wanted = kBlindOrders;
        for (const QString& request : std::as_const(sent)) {
          const XmlNode order = XmlNode::parse(request);
          const QString one = u"%1 %2 at %3"_s.arg(order.attr("Symbol").toInt())
                                  .arg(order.attr("Qty").toDouble())
                                  .arg(order.attr("Price").toDouble());
          EXPECT_TRUE(wanted.removeOne(one)) << qPrintable(one) << " was not typed, or once only";
        }
        if (line.late == "ORDERS_CREATE"sv) EXPECT_EQ(told, 0) << "the next order does not wait for an answer";
        close(*pad);
      }
    }
  });
}
