// A trader who knows the program by heart types one order after the other, without waiting or looking. However slow the
// line is, the market gets what they have typed: each order whole and once, or not at all, and then they are told.
#include "core/XmlNode.h"
#include "platform/windows/KeyboardPlace.h"
#include "program/Journey.h"
#include "shell/views/CChildFrame.h"
#include "support/Hands.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;
using namespace std::string_view_literals;

namespace {

// The first at a price of their own, the others at the one that comes with the code.
const QStringList kBlindOrders{u"386 4000 at 4.68"_s, u"386 6000 at 4.72"_s, u"1398 3000 at 5.23"_s};
const QStringList kBlindGlobalOrders{u"ACRN 40 at 214.3"_s, u"ACRN 60 at 214.36"_s, u"NRTH 30 at 598.41"_s};

constexpr struct Line {
  const char* late;  // the answers to this request, by so many milliseconds
  int delay;
} kSlowLines[] = {{"nothing", 0}, {"ORDERS_CREATE", 3000}, {"SYMBOL_LISTSINGLE", 300}, {"SYMBOL_GET_MARKETPRICE", 300}};

class FluentTrader : public JourneyFixture, public testing::WithParamInterface<WindowKind> {
 protected:
  void trade(const std::function<void()>& steps) {
    market.run([](PracticeMarket& m) {
      m.tellsOfHolidays = false;
      for (Account& account : m.accounts.all())
        for (auto& [currency, balance] : account.cash) balance.ledger = 1e9;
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
    if (const auto zone = WindowCatalogue::row(kind).zone; zone && main.GetZone() != *zone) main.SwitchZone();
    CChildFrame& window = *program->app().OpenWindow(kind);
    PadControls pad(dynamic_cast<COrderTicketView&>(*window.GetActiveView()));
    takeKeyboard();
    Script::act(&window, [&] {
      window.activate();
      pad.code().setFocus();
    });
    if (pad.view.editorOf(PadField::Side)) {  // for all orders that follow
      pad.choose(pad.field(PadField::Side), u"B"_s);
      pad.view.fields().at(PadField::Side).lock->click();
    }
    return pad;
  }
  static void press(int key, const QString& text = {}) {
    Script::act(qApp, [=] { hands::hold(key, 0, text); });
  }
  static void type(const QString& text) {
    for (const QChar c : text) press(c.unicode(), c);
  }
  // Their hands know how far it is from the code to the other fields.
  struct Way {
    int toPrice = 0, toQuantity = 0;
  };
  Way learnWay(WindowKind kind) {
    slowDown({"nothing", 0});
    const PadControls pad = openPad(kind);
    type(ordersFor(kind).front().section(u' ', 0, 0));
    Way way;
    for (int tabs = 1; tabs < 20 && !way.toQuantity; ++tabs) {
      press(Qt::Key_Tab);
      EXPECT_TRUE(Script::waits([&] { return pad.price().value() > 0; }));
      if (pad.price().hasFocus()) way.toPrice = tabs;
      if (pad.quantity().hasFocus()) way.toQuantity = tabs;
    }
    EXPECT_TRUE(way.toPrice && way.toPrice < way.toQuantity);
    close(pad);
    return way;
  }
  static void tab(int times) {
    for (; times > 0; --times) press(Qt::Key_Tab);
  }
  void takeKeyboard() {
    CMainFrame& main = program->app().mainFrame();
    main.activateWindow();
    EXPECT_TRUE(Script::waits([&] { return QGuiApplication::focusWindow() == main.windowHandle(); }));
  }
  static const QStringList& ordersFor(WindowKind kind) {
    return WindowCatalogue::row(kind).zone == Zone::Global ? kBlindGlobalOrders : kBlindOrders;
  }
  void slowDown(const Line& line) {
    market.run([&](PracticeMarket& m) {
      m.faults = {};
      m.faults.answers.push_back({.request = QLatin1String(line.late), .times = 1000, .delayMs = line.delay});
    });
  }
  void confirmOrders(bool on) {
    auto& model = program->app().m_mainStorage;
    model.accounts.SetSetting(u"HV_OPT_CONFIRM_FLAG"_s, on ? u"YNN"_s : u"NNN"_s);
    model.options.LoadFromSettings();
  }
  // Whether a message has come. They close it.
  bool isTold() {
    bool isTold = !program->alerts.take().isEmpty();
    while (QWidget* dialog = platform::frontDialog()) {
      isTold = true;
      Script::act(dialog, [dialog] { dialog->close(); });
    }
    return isTold;
  }
  void typeOrdersBlindly(WindowKind kind, const Way& way, const Line& line, bool confirms) {
    confirmOrders(confirms);
    slowDown(line);
    const qsizetype before = received("ORDERS_CREATE").size();
    const auto sent = [&] { return received("ORDERS_CREATE").mid(before); };
    std::optional<PadControls> pad(openPad(kind));
    // Whoever is told of an order looks what has become of it, and of those before.
    qsizetype unseen = 0, sentBefore = 0;
    bool isEverTold = false;
    const auto looks = [&] {
      if (!isTold()) return false;
      isEverTold = true;
      unseen = 0;
      sentBefore = sent().size();
      return true;
    };
    for (const QString& order : ordersFor(kind)) {
      type(order.section(u' ', 0, 0));
      const bool hasOwnPrice = order == ordersFor(kind).front();
      if (hasOwnPrice) {
        tab(way.toPrice);
        type(order.section(u' ', 3, 3));
      }
      tab(way.toQuantity - (hasOwnPrice ? way.toPrice : 0));
      // What is not late comes between two keys of a human hand.
      if (line.late == "ORDERS_CREATE"sv) {
        EXPECT_TRUE(Script::waits([&] { return pad->price().value() > 0; }));
      }
      type(order.section(u' ', 1, 1));
      press(Qt::Key_F5);
      if (confirms) press(Qt::Key_Return);
      // Here no window system gives the keyboard back to the main window.
      if (!platform::frontDialog()) takeKeyboard();
      ++unseen;
      if (!looks()) continue;
      close(*pad);
      pad.emplace(openPad(kind));
    }
    EXPECT_TRUE(Script::waits([&] { return looks() || sent().size() - sentBefore >= unseen; }))
        << "an order was lost without a word";
    close(*pad);
    // An order that has left may not have reached the market yet. It would count among the next ones.
    const auto haveLeft = [] { return logged().filter(u"Sent: ORDERS_CREATE"_s).size(); };
    EXPECT_TRUE(Script::waits([&] { return received("ORDERS_CREATE").size() == haveLeft(); }));
    QStringList wanted = ordersFor(kind);
    for (const QString& request : sent()) {
      const XmlNode order = XmlNode::parse(request);
      QString code = order.attr("Symbol");
      while (code.startsWith(u'0')) code.remove(0, 1);
      const QString one =
          u"%1 %2 at %3"_s.arg(code).arg(order.attr("Qty").toDouble()).arg(order.attr("Price").toDouble());
      EXPECT_TRUE(wanted.removeOne(one)) << qPrintable(one) << " was not typed, or once only";
    }
    if (!confirms && line.late == "ORDERS_CREATE"sv) {
      EXPECT_FALSE(isEverTold) << "the next order does not wait for an answer";
    }
  }
  static void close(const PadControls& pad) {
    pad.view.positionKey.clear();
    pad.view.GetParentFrame()->closeFrame();
  }

  Program* program = nullptr;
};

}  // namespace

TEST_P(FluentTrader, TheMarketGetsWhatWasTypedOrTheTraderIsTold) {
  trade([&] {
    const Way way = learnWay(GetParam());
    for (const Line& line : kSlowLines) {
      for (const bool confirms : {false, true}) {
        SCOPED_TRACE(testing::Message() << line.late << " late, confirms: " << confirms);
        typeOrdersBlindly(GetParam(), way, line, confirms);
      }
    }
  });
}

INSTANTIATE_TEST_SUITE_P(Pads, FluentTrader,
                         testing::Values(WindowKind::OrderInputHKG, WindowKind::OrderInputLongHKG,
                                         WindowKind::OrderInputQuickHKG, WindowKind::OrderInputS1,
                                         WindowKind::OrderInputS2, WindowKind::OrderInputS3, WindowKind::OrderInputS4,
                                         WindowKind::OrderInputS5, WindowKind::OrderSimpleInputHKGBuy,
                                         WindowKind::OrderInputGlobal, WindowKind::OrderInputGlobalS1),
                         [](const auto& info) { return std::string(WindowCatalogue::row(info.param).positionKey); });
