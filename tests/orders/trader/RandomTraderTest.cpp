// A trader with a purpose and quick hands, who changes their mind. However slow the line, the market gets each order
// that they have asked for once, as they meant it, or they are told; and it never gets another.
//
// What is meant follows from what they have typed and pressed, never from what the program made of it. Each seed plays
// other orders at other pads, and does the same again: HALVEX_SEEDS=FROM-TO plays those in place of the usual ones.
#include <ranges>

#include "monkey/Dice.h"
#include "orders/pad/SideChoice.h"
#include "orders/trader/TraderHands.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;
using namespace std::string_view_literals;

namespace {

struct Wish {
  QString exchange, code;
  char side = 'B';
  double quantity = 0;  // 0: all that there is
  double price = 0;     // 0: the market's

  OrderSide orderSide() const { return side == 'B' ? BuySide : SellSide; }
  QString text() const { return u"%1 %2 %3 at %4"_s.arg(QChar(side)).arg(quantity).arg(code).arg(price); }
  bool isMetBy(const XmlNode& order) const {
    return order.attr("Symbol") == code && order.attr("Exchange") == exchange && order.attr("BuySell") == QChar(side) &&
           (order.attr("OrderType") == u"MO") == (price == 0) &&
           (quantity == 0 ? order.attr("Qty").toDouble() > 1e5 : order.attr("Qty").toDouble() == quantity) &&
           std::abs(order.attr("Price").toDouble() - price) < 1e-6;
  }
};

struct Asked {
  Wish wish;
  bool isPlaced = false;
  bool mayBeMissing = false;  // the trader has been told, or has changed their mind
};

constexpr WindowKind kPads[] = {
    WindowKind::OrderInputHKG,
    WindowKind::OrderInputLongHKG,
    WindowKind::OrderInputQuickHKG,
    WindowKind::OrderInputS1,
    WindowKind::OrderInputS2,
    WindowKind::OrderInputS3,
    WindowKind::OrderInputS4,
    WindowKind::OrderInputS5,
    WindowKind::OrderInputS6,
    WindowKind::OrderSimpleInputHKGBuy,
    WindowKind::OrderSimpleInputHKGSell,
    WindowKind::OrderInputGlobal,
    WindowKind::OrderInputGlobalS1,
    WindowKind::OrderSimpleInputGlobalBuy,
    WindowKind::OrderSimpleInputGlobalSell,
};
constexpr struct {
  const char *exchange, *code;
  double lot;
} kShares[] = {{"HKG", "00386", 2000}, {"HKG", "00728", 500},  {"HKG", "00941", 500}, {"HKG", "01398", 1000},
               {"HKG", "00005", 400},  {"HKG", "02331", 1000}, {"HKG", "00011", 100}, {"USEX", "ACRN", 1},
               {"USEX", "NRTH", 1},    {"USEX", "WTRM", 1},    {"USEX", "BRYN", 1}};

class Trader : public TraderHands {
 public:
  explicit Trader(int seed) : TraderHands(u"DEMO"_s), dice_(quint32(seed)), seed_(seed) {
    if (dice_.chance(70)) forgetShares();
    chance = [this](int limit) { return dice_.below(limit); };
    for (const char* keys : {"HV_KEYSTROKE_ORDERENTRY", "HV_KEYSTROKE_GLOBAL_ORDERENTRY"})
      setOption(keys,
                u"F5,ORDERBUY;F6,ORDERSELL;F7,TOGGLEBS;F8,ORDERCLEAR;F2,BBESTASKSEND;F3,SBESTBIDSEND;F4,BBESTASK;"
                "F9,SBESTBID;F11,FOCPRICE;F12,FOCQTY;F13,PXUP;F14,MAXB;F15,LOCKSYMBOL;"_s);
    onMessage = [this](const QString& text) { hear(text); };
    market.onRequest = [this](const XmlNode& request) { judge(request); };
    market.fateOf = [this](const QString& request) { return fateOf(request); };
  }

  void play() {
    line_ = dice_.oneOf(std::array{0, 20, 100, 300, 800, 2000});
    pace = dice_.oneOf(std::array{20, 60, 150});
    reaction = 200 + dice_.below(500);
    confirms_ = dice_.chance(40);
    setOption("HV_OPT_CONFIRM_FLAG", confirms_ ? u"YNN"_s : u"NNN"_s);
    setOption("HV_OPT_FOCUS", dice_.oneOf(std::array{u"FOCSYMBOL"_s, u"FOCSYMBOL"_s, u"FOCQTY"_s}));
    app.m_nUserLevel = dice_.below(3);
    const WindowKind kind = dice_.oneOf(kPads);
    note(u"seed %1, pad %2, line %3 ms, pace %4 ms%5"_s.arg(seed_).arg(int(kind)).arg(line_).arg(pace).arg(
        confirms_ ? u", confirms"_s : QString()));
    open(kind);
    staysWithOne_ = dice_.chance(20);
    if (!staysWithOne_ && dice_.chance(30)) open(dice_.oneOf(kPads));
    for (int orders = 4 + dice_.below(4); orders > 0 && fault.isEmpty(); --orders) {
      try {
        placeOne();
        if (dice_.chance(30)) pass(dice_.below(4000));
      } catch (const Interrupted&) {
        beginAnew();
      }
    }
    for (int quiet = 0; quiet < 6; ++quiet) {
      pass(5000);
      if (!QApplication::activeModalWidget()) continue;
      closeMessages();
      excuse();
      quiet = 0;
    }
    for (const Asked& one : asked_)
      if (!one.isPlaced && !one.mayBeMissing && fault.isEmpty()) fault = u"lost without a word: "_s + one.wish.text();
  }

  QString fault;  // empty while all goes as it should

 private:
  void TestBody() override {}
  LateMarket::Fate fateOf(const QString& request) {
    LateMarket::Fate fate{.late = std::chrono::milliseconds(line_ + dice_.below(line_ / 2 + 1))};
    if (line_ == 0) return fate;
    if (dice_.chance(3)) fate.isLost = true;
    if (request == u"ORDERS_CREATE" && dice_.chance(8)) fate.instead = "<ERROR ErrNo='59999' ErrDesc='No credit'/>";
    return fate;
  }

  void judge(const XmlNode& request) {
    if (request.name() != u"ORDERS_CREATE") return;
    note(u"  -> %1 %2 %3 at %4"_s.arg(request.attr("BuySell"), request.attr("Qty"), request.attr("Symbol"),
                                      request.attr("Price")));
    for (Asked& one : asked_ | std::views::reverse) {
      if (one.isPlaced || !one.wish.isMetBy(request)) continue;
      one.isPlaced = true;
      return;
    }
    if (fault.isEmpty()) fault = u"nobody meant this order, or once only: "_s + request.xml();
  }

  // They have typed all that an order needs.
  void hear(const QString& message) {
    excuse();
    const bool isOdd = (message.startsWith(u"Please fill-in") && message != textOf(Text::FillInSide)) ||
                       message == textOf(Text::InvalidSymbol) || message == textOf(Text::PriceNotOnSpread);
    if (!std::exchange(isDisturbed_, true) && isOdd && fault.isEmpty())
      fault = u"not what they have typed: "_s + message;
  }

  void open(WindowKind kind) {
    zone_ = *WindowCatalogue::row(kind).zone;
    if (app.GetZone() != zone_) act([this] { app.mainFrame().SwitchZone(); });
    act([=, this] { app.OpenWindow(kind)->move(pads_++ * 400, 0); });
    lookAtPad();
    note(u"opens pad %1"_s.arg(int(kind)));
    click(pad_->code());
  }
  // The one in front; an order from elsewhere may have brought forward another.
  void lookAtPad() {
    auto* frame = dynamic_cast<CChildFrame*>(app.mainFrame().desktop().activeFrame());
    pad_.emplace(dynamic_cast<COrderTicketView&>(*frame->GetActiveView()));
  }

  Wish wish() {
    auto share = dice_.oneOf(kShares);
    while (zone_.isGlobal() != (share.exchange == "USEX"sv)) share = dice_.oneOf(kShares);
    const Instrument& one = *market.market.instruments.find(QLatin1String(share.exchange), QLatin1String(share.code));
    const Wish wanted{.exchange = one.exchange,
                      .code = one.symbol,
                      .side = dice_.chance(50) ? 'B' : 'S',
                      .quantity = share.lot * (1 + dice_.below(9)),
                      .price = toDouble(one.ticks->up(one.quote.last, dice_.below(9) - 4))};
    if (!locked_.isEmpty()) {
      Wish next = wanted.code == locked_ ? wanted : wish();
      while (!asked_.empty() && next.quantity == asked_.back().wish.quantity) next = wish();
      return next;
    }
    // The same order at once is taken for a trembling finger.
    return !asked_.empty() && asked_.back().wish.code == wanted.code ? wish() : wanted;
  }
  const Instrument& instrument(const Wish& wish) { return *market.market.instruments.find(wish.exchange, wish.code); }
  double best(const Wish& wish) {
    const Quote& quote = instrument(wish).quote;
    return toDouble(wish.side == 'B' ? quote.ask : quote.bid);
  }

  void goTo(QLineEdit& field, int key) {
    if (field.hasFocus()) return selectAll(field);
    const int way = dice_.below(3);
    if (way == 0) {
      for (int tabs = 0; tabs < 15 && !field.hasFocus(); ++tabs) press(Qt::Key_Tab, u"\t"_s);
    } else if (way == 1 && key) {
      press(key);
    }
    if (field.hasFocus()) return;
    click(field);
    for (int tabs = 0; tabs < 40 && !field.hasFocus(); ++tabs) press(Qt::Key_Tab, u"\t"_s);  // it is out of sight
    selectAll(field);
  }
  // When they see that it isn't.
  void selectAll(const QLineEdit& field) {
    if (!field.text().isEmpty() && !field.hasSelectedText()) press(Qt::Key_A, {}, Qt::ControlModifier);
  }

  void choose(QComboBox& list, int entry) {
    click(list);
    const int steps = entry - list.currentIndex();
    for (int i = 0; i < std::abs(steps); ++i) press(steps > 0 ? Qt::Key_Down : Qt::Key_Up);
    press(Qt::Key_Return, u"\r"_s);
  }

  void chooseSide(const Wish& wanted) {
    const SideChoice& sides = pad_->view.sides();
    if (auto* list = qobject_cast<QComboBox*>(pad_->view.editorOf(PadField::Side))) {
      if (list->currentText().startsWith(QChar(wanted.side))) return;
      choose(*list, list->findText(QChar(wanted.side)));
      note(u"has chosen "_s + list->currentText());
    } else if (!sides.offers(wanted.orderSide())) {
      press(Qt::Key_F7);
      lookAtPad();
    }
  }

  void typeCode(const Wish& wanted) {
    QString code = wanted.code;
    while (dice_.chance(80) && code.startsWith(u'0')) code.remove(0, 1);
    type(code);
  }
  void typePrice(const Wish& wanted) {
    goTo(pad_->price(), Qt::Key_F11);
    type(QString::number(wanted.price));
  }
  void typeQuantity(const Wish& wanted) {
    goTo(pad_->quantity(), Qt::Key_F12);
    type(QString::number(wanted.quantity));
  }

  void placeOne() {
    Wish wanted = wish();
    isDisturbed_ = isMessageUp();
    note(u"wants "_s + wanted.text());
    if (locked_.isEmpty() && dice_.chance(20)) return takeQuote(wanted);
    if (locked_.isEmpty() && dice_.chance(8)) return takeHolding(wanted);
    chooseSide(wanted);
    if (locked_.isEmpty()) {
      goTo(pad_->code(), 0);
      typeCode(wanted);
    }
    if (staysWithOne_ && locked_.isEmpty()) {
      press(Qt::Key_F15);
      staysWithOne_ = pad_->view.fields().isLocked(PadField::Symbol);
      if (staysWithOne_) locked_ = wanted.code;
      note(u"locks "_s + locked_);
    }
    const int way = dice_.below(10);
    if (way < 2 && zone_.isHongKong()) {
      typeQuantity(wanted);
      wanted.price = best(wanted);
      return submit(wanted, wanted.side == 'B' ? Qt::Key_F2 : Qt::Key_F3);
    }
    const bool isOther = locked_.isEmpty() || asked_.empty() || asked_.back().wish.price > 0;
    if (way == 2 && isOther && takeMarketType()) {
      wanted.price = 0;
    } else if (way == 3 && zone_.isHongKong()) {
      typeQuantity(wanted);
      wanted.price = best(wanted);
      press(wanted.side == 'B' ? Qt::Key_F4 : Qt::Key_F9);
      return submit(wanted, wanted.side == 'B' ? Qt::Key_F5 : Qt::Key_F6);
    } else {
      typePrice(wanted);
    }
    if (locked_.isEmpty() && dice_.chance(5)) return takeQuote(wish());
    if (locked_.isEmpty() && wanted.price && dice_.chance(10)) {
      note(u"takes another share"_s);
      click(pad_->code());
      return placeOne();
    }
    const int key = wanted.side == 'B' ? Qt::Key_F5 : Qt::Key_F6;
    const bool hasMoney = std::ranges::all_of(asked_, [](const Asked& one) { return one.wish.quantity > 0; });
    if (key == Qt::Key_F5 && hasMoney && dice_.chance(10) && pad_->view.keys().knows(u"MAXB"_s)) {
      note(u"takes all"_s);
      wanted.quantity = 0;
      press(Qt::Key_F14);
      return submit(wanted, key);
    }
    typeQuantity(wanted);
    if (dice_.chance(10)) {
      note(u"changes their mind"_s);
      return beginAnew();
    }
    if (wanted.price && dice_.chance(10)) {
      note(u"takes another price"_s);
      wanted.price = best(wanted);
      typePrice(wanted);
    }
    if (wanted.price && dice_.chance(10)) {
      note(u"goes up three steps"_s);
      for (int i = 0; i < 3; ++i) press(Qt::Key_F13);
      wanted.price = toDouble(instrument(wanted).ticks->up(toPrice(wanted.price), 3));
    }
    submit(wanted, key);
    if (!confirms_ && dice_.chance(10)) {
      note(u"presses again, impatiently"_s);
      isDisturbed_ = true;
      press(key);
    }
  }

  bool takeMarketType() {
    auto* list = qobject_cast<QComboBox*>(pad_->view.editorOf(PadField::OrderType));
    const int market = list ? list->findText(u"MO"_s) : -1;
    if (market < 0) return false;
    choose(*list, market);
    note(u"has chosen "_s + list->currentText());
    if (list->currentIndex() != market) throw Interrupted();  // an answer has filled the list anew under their hand
    return true;
  }

  // A double click on a price somewhere else
  void takeQuote(Wish wanted) {
    wanted.price = best(wanted);
    note(u"clicks on a price: "_s + wanted.text());
    act([wanted] {
      orderOpeners().OpenOrderFromQuote(
          {.exchange = wanted.exchange, .symbol = wanted.code, .price = wanted.price, .side = wanted.orderSide()});
    });
    lookAtPad();
    if (pad_->view.kind == WindowKind::OrderInputQuickHKG) typePrice(wanted);  // which fetches a fresh one by itself
    typeQuantity(wanted);
    submit(wanted, wanted.side == 'B' ? Qt::Key_F5 : Qt::Key_F6);
  }

  // "…" in the list of holdings
  void takeHolding(Wish wanted) {
    wanted.side = 'S';
    note(u"sells a holding: "_s + wanted.text());
    act([wanted, zone = zone_] {
      orderOpeners().OpenOrderFromHolding({.exchange = wanted.exchange,
                                           .symbol = wanted.code,
                                           .orderType = zone.isGlobal() ? u"PL"_s : u"LL"_s,
                                           .zone = zone,
                                           .quantity = wanted.quantity,
                                           .side = SellSide});
    });
    lookAtPad();
    typePrice(wanted);
    submit(wanted, Qt::Key_F6);
  }

  void submit(const Wish& wanted, int key) {
    asked_.push_back({wanted});
    note(u"presses %1 for %2; sees %3 at %4, %5"_s.arg(QKeySequence(key).toString(), wanted.text(), pad_->code().text(),
                                                       pad_->price().text(), pad_->quantity().text()));
    const bool isPlain = key == Qt::Key_F5 || key == Qt::Key_F6;
    const QList<QWidget*> buttons = pad_->view.sides().buttons();
    const bool isClicked = isPlain && dice_.chance(20) && click(*buttons.at(buttons.size() > 1 && wanted.side == 'S'));
    if (isClicked ? isMessageUp() : !press(key)) excuse();
    if (!confirms_) return;
    if (dice_.chance(50)) {
      confirm();
      if (isDisturbed_) throw Interrupted();  // that was a message
      return;
    }
    for (int wait = 0; wait < 3000 && !QApplication::activeModalWidget(); wait += 100) pass(100);
    while (confirmation()) {
      pass(700 + dice_.below(800));
      confirm();
    }
  }

  // Whoever is told something looks what has become of their orders, and whoever clears the pad may mean them, too.
  void excuse() {
    for (Asked& one : asked_) one.mayBeMissing = true;
  }
  void beginAnew() {
    closeMessages();
    try {
      note(u"clears"_s);
      excuse();
      lookAtPad();
      press(Qt::Key_F8);
      click(pad_->code());
    } catch (const Interrupted&) {
      beginAnew();
    }
  }

  Dice dice_;
  const int seed_;
  Zone zone_ = Zone::HongKong;
  std::optional<PadControls> pad_;
  std::vector<Asked> asked_;
  int line_ = 0;
  int pads_ = 0;
  bool staysWithOne_ = false;
  QString locked_;  // the only share that they trade
  bool confirms_ = false;
  bool isDisturbed_ = false;  // by a message, in the midst of this order
};

}  // namespace

// Each in a program and a market of their own, so that a seed does the same again.
TEST(RandomTrader, TheMarketGetsWhatWasMeantOrTheTraderIsTold) {
  const QStringList seeds = qEnvironmentVariable("HALVEX_SEEDS", u"1-20"_s).split(u'-');
  for (int seed = seeds.front().toInt(); seed <= seeds.back().toInt(); ++seed) {
    Trader trader(seed);
    Script::run([&] { trader.play(); }, 0);
    EXPECT_TRUE(trader.fault.isEmpty()) << qPrintable(trader.story.join(u'\n') + u"\n==> "_s + trader.fault);
  }
}
