// A trader with a purpose and quick hands, who changes their mind. However slow the line, the market gets each order
// that they have asked for once, as they meant it, or they are told; and it never gets another.
//
// What is meant follows from what they have typed and pressed, never from what the program made of it. Each seed plays
// other orders at other pads, and does the same again: HALVEX_SEEDS=FROM-TO plays those in place of the usual ones.
#include <QScopedValueRollback>

#include <iostream>
#include <ranges>

#include "orders/pad/SideChoice.h"
#include "orders/parts/HandedOrders.h"
#include "orders/trader/PadUser.h"
#include "platform/windows/KeyboardPlace.h"

using namespace Qt::StringLiterals;

namespace {

struct Asked {
  Wish wish;
  bool isPlaced = false;
  bool mayBeMissing = false;  // the trader has been told, or has changed their mind
};

enum class Market { HongKong, Mainland, BeforeListing, OnListing, America, Fractions };

struct Pad {
  WindowKind kind;
  Market market;
  bool turns = true;  // to the other side
};
constexpr Pad kPads[] = {
    {WindowKind::OrderInputHKG, Market::HongKong},
    {WindowKind::OrderInputLongHKG, Market::HongKong},
    {WindowKind::OrderInputQuickHKG, Market::HongKong},
    {WindowKind::OrderInputS1, Market::HongKong},
    {WindowKind::OrderInputS2, Market::HongKong},
    {WindowKind::OrderInputS3, Market::HongKong},
    {WindowKind::OrderInputS4, Market::HongKong},
    {WindowKind::OrderInputS5, Market::HongKong},
    {WindowKind::OrderInputS6, Market::HongKong},
    {WindowKind::OrderSimpleInputHKGBuy, Market::HongKong},
    {WindowKind::OrderSimpleInputHKGSell, Market::HongKong},
    {WindowKind::OrderSimpleAutoHKGBuy, Market::HongKong},
    {WindowKind::OrderSimpleAutoHKGSell, Market::HongKong},
    {WindowKind::OrderInputOCO, Market::HongKong},
    {WindowKind::OrderInputGreyBuy, Market::BeforeListing},
    {WindowKind::OrderInputGreySell, Market::BeforeListing},
    {WindowKind::OrderInputGreyS1, Market::OnListing},
    {WindowKind::OrderInputGlobal, Market::America},
    {WindowKind::OrderInputGlobalS1, Market::America},
    {WindowKind::OrderSimpleInputGlobalBuy, Market::America},
    {WindowKind::OrderSimpleInputGlobalSell, Market::America},
    {WindowKind::OrderSimpleAutoGlobalBuy, Market::America},
    {WindowKind::OrderSimpleAutoGlobalSell, Market::America},
    {WindowKind::OrderInputOCOGlobal, Market::America},
    {WindowKind::OrderFractionalShareInputGlobalBuy, Market::Fractions, false},
    {WindowKind::OrderFractionalShareInputGlobalSell, Market::Fractions, false},
};

constexpr struct {
  Market market;
  const char *exchange, *code;
} kShares[] = {
    {Market::HongKong, "HKG", "00386"},      {Market::HongKong, "HKG", "00728"},
    {Market::HongKong, "HKG", "00941"},      {Market::HongKong, "HKG", "01398"},
    {Market::HongKong, "HKG", "00005"},      {Market::HongKong, "HKG", "02331"},
    {Market::HongKong, "HKG", "00011"},      {Market::Mainland, "SSE", "600018"},
    {Market::Mainland, "SSE", "600519"},     {Market::Mainland, "SZSE", "000002"},
    {Market::Mainland, "SZSE", "300750"},    {Market::BeforeListing, "HKG", "08811"},
    {Market::BeforeListing, "HKG", "09626"}, {Market::BeforeListing, "HKG", "09731"},
    {Market::OnListing, "HKG", "09733"},     {Market::America, "USEX", "ACRN"},
    {Market::America, "USEX", "NRTH"},       {Market::America, "USEX", "WTRM"},
    {Market::America, "USEX", "BRYN"},       {Market::Fractions, "USEX", "ACRN"},
    {Market::Fractions, "USEX", "CLVR"},     {Market::Fractions, "USEX", "DAWN"},
};

// What it is like to trade with the program: by whether orders are confirmed.
struct Tally {
  struct {
    int asked = 0, placed = 0;
  } orders[2];
  int messages = 0;

  void print() const {
    for (const bool confirms : {false, true})
      std::cout << orders[confirms].placed << " of " << orders[confirms].asked << " orders placed, "
                << (confirms ? "confirmed; " : "unconfirmed; ");
    std::cout << messages << " messages\n";
  }
};

class Trader : public PadUser {
 public:
  explicit Trader(int seed) : PadUser(u"DEMO"_s, seed), seed_(seed) {
    if (dice.chance(70)) forgetShares();
    for (const char* keys : {"HV_KEYSTROKE_ORDERENTRY", "HV_KEYSTROKE_GLOBAL_ORDERENTRY"})
      setOption(
          keys,
          u"F5,ORDERBUY;F6,ORDERSELL;F7,TOGGLEBS;F8,ORDERCLEAR;F2,BBESTASKSEND;F3,SBESTBIDSEND;F4,BBESTASK;"
          "F9,SBESTBID;F11,FOCPRICE;F12,FOCQTY;F13,PXUP;F14,MAXB;F15,LOCKSYMBOL;F16,MAXS;F17,SHBESTBIDSEND;F20,STLMAXB;F21,STLMAXS;F22,MODIFYPRICE;"_s);
    onMessage = [this](const QString& text) { hear(text); };
    market.onRequest = [this](const XmlNode& request) {
      stir(request);
      judge(request);
    };
    market.fateOf = [this](const QString& request) { return fateOf(request); };
  }

  void play() {
    line_ = dice.oneOf(std::array{0, 20, 100, 300, 800, 2000});
    pace = dice.oneOf(std::array{20, 60, 150});
    reaction = 200 + dice.below(500);
    confirms_ = dice.chance(40);
    pricesMove_ = dice.chance(40);
    losesLinks_ = dice.chance(20);
    setOption("HV_OPT_CONFIRM_FLAG", confirms_ ? u"YNN"_s : u"NNN"_s);
    setOption("HV_OPT_FOCUS", dice.oneOf(std::array{u"FOCSYMBOL"_s, u"FOCSYMBOL"_s, u"FOCQTY"_s}));
    app.m_nUserLevel = dice.below(3);
    const WindowKind kind = dice.oneOf(kPads).kind;
    note(u"seed %1, pad %2, line %3 ms, pace %4 ms%5"_s.arg(seed_).arg(int(kind)).arg(line_).arg(pace).arg(
        confirms_ ? u", confirms"_s : QString()));
    open(kind);
    staysWithOne_ = dice.chance(20);
    if (!staysWithOne_ && dice.chance(30)) open(dice.oneOf(kPads).kind);
    for (int orders = 4 + dice.below(4); orders > 0 && fault.isEmpty(); --orders) {
      try {
        if (slips_.chance(15)) slip();
        placeOne();
        if (dice.chance(30)) pass(dice.below(4000));
      } catch (const Interrupted&) {
        beginAnew();
      }
    }
    for (int quiet = 0; quiet < 6; ++quiet) {
      pass(5000);
      if (!platform::frontDialog()) continue;
      closeMessages();
      excuse();
      quiet = 0;
    }
    for (const Asked& one : asked_)
      if (!one.isPlaced && !one.mayBeMissing && fault.isEmpty()) fault = u"lost without a word: "_s + one.wish.text();
  }

  void addTo(Tally& tally) const {
    tally.orders[confirms_].asked += int(asked_.size());
    tally.orders[confirms_].placed += int(std::ranges::count_if(asked_, &Asked::isPlaced));
    tally.messages += messages_;
  }

  QString fault;  // empty while all goes as it should

 private:
  void TestBody() override {}
  LateMarket::Fate fateOf(const QString& request) {
    LateMarket::Fate fate{.late = std::chrono::milliseconds(line_ + dice.below(line_ / 2 + 1))};
    if (line_ == 0) return fate;
    if (dice.chance(6)) fate.late += std::chrono::milliseconds(1000 + dice.below(4000));  // others overtake it
    if (dice.chance(3)) fate.isLost = true;
    if (request == u"ORDERS_CREATE" && dice.chance(8)) fate.instead = "<ERROR ErrNo='59999' ErrDesc='No credit'/>";
    return fate;
  }

  // The program only sees a price when it asks for it.
  void stir(const XmlNode& request) {
    Instrument* share = market.market.instruments.find(request.attr("Exchange"), request.attr("Symbol"));
    if (!share) return;
    if (pricesMove_ && dice.chance(50))
      market.market.prices.move(*share, share->ticks->up(share->quote.last, dice.below(5) - 2));
    quotes_[share->symbol].push_back({platform::steadyNow(), share->quote});
  }
  bool wasBest(const Wish& wish, double price) {
    return std::ranges::any_of(quotes_[wish.code], [&](const auto& known) {
      return known.first >= wish.bestSince && bestOf(known.second, wish.side) == price;
    });
  }

  void judge(const XmlNode& request) {
    if (request.name() != u"ORDERS_CREATE") return;
    note(u"  -> %1 %2 %3 at %4"_s.arg(request.attr("BuySell"), request.attr("Qty"), request.attr("Symbol"),
                                      request.attr("Price")));
    for (Asked& one : asked_ | std::views::reverse) {
      if (one.isPlaced || !one.wish.isMetBy(request)) continue;
      if (one.wish.bestSince.count() > 0 && !wasBest(one.wish, request.attr("Price").toDouble())) continue;
      one.isPlaced = true;
      return;
    }
    if (fault.isEmpty()) fault = u"nobody meant this order, or once only: "_s + request.xml();
  }

  // They have typed all that an order needs. While the program loads its lists anew, it may not know what is meant.
  void hear(const QString& message) {
    ++messages_;
    excuse();
    const bool isOdd = (message.startsWith(u"Please fill-in") && message != textOf(Text::FillInSide)) ||
                       message == textOf(Text::InvalidSymbol) || message == textOf(Text::PriceNotOnSpread);
    if (!std::exchange(isDisturbed_, true) && isOdd && app.m_mainStorage.AllLoaded && fault.isEmpty())
      fault = u"not what they have typed: "_s + message;
  }

  void open(WindowKind kind) {
    const Zone zone = *WindowCatalogue::row(kind).zone;
    if (app.GetZone() != zone) act([this] { app.mainFrame().SwitchZone(); });
    act([=, this] { app.OpenWindow(kind)->move(pads_++ * 400, 0); });
    lookAtPad();
    note(u"opens pad %1"_s.arg(int(kind)));
    click(pad->code());
  }

  const Pad& padInFront() const { return *std::ranges::find(kPads, kind(), &Pad::kind); }
  bool takes(Market market) {
    const Pad& row = padInFront();
    if (market == Market::Mainland && row.market == Market::HongKong) {
      auto* exchanges = qobject_cast<QComboBox*>(pad->view.editorOf(PadField::Exchange));
      return exchanges && exchanges->findText(u"SSE"_s) >= 0 && dice.chance(20);
    }
    return market == row.market;
  }

  Wish wish() {
    auto share = dice.oneOf(kShares);
    while (!takes(share.market)) share = dice.oneOf(kShares);
    const Instrument& one = *market.market.instruments.find(QLatin1String(share.exchange), QLatin1String(share.code));
    const Pad& row = padInFront();
    const bool buys = row.turns ? dice.chance(50) : pad->view.side() == BuySide;
    const Wish wanted{.exchange = one.exchange,
                      .code = one.symbol,
                      .side = buys ? 'B' : 'S',
                      .quantity = one.lotSize * (1 + dice.below(9)),
                      .price = toDouble(one.ticks->up(one.quote.last, dice.below(9) - 4))};
    if (!locked_.isEmpty()) {
      Wish next = wanted.code == locked_ ? wanted : wish();
      while (!asked_.empty() && next.quantity == std::trunc(asked_.back().wish.quantity)) next = wish();
      return next;
    }
    // The same order at once is taken for a trembling finger.
    const bool isOnlyShare = row.market == Market::OnListing;
    const bool isSame = !asked_.empty() && asked_.back().wish.code == wanted.code &&
                        (!isOnlyShare || asked_.back().wish.quantity == wanted.quantity);
    return isSame ? wish() : wanted;
  }
  const Instrument& instrument(const Wish& wish) { return *market.market.instruments.find(wish.exchange, wish.code); }
  static double bestOf(const Quote& quote, char side) { return toDouble(side == 'B' ? quote.ask : quote.bid); }
  double best(const Wish& wish) { return bestOf(instrument(wish).quote, wish.side); }
  void wantBest(Wish& wish) {
    wish.price = best(wish);
    wish.bestSince = platform::steadyNow();
  }

  void placeOne() {
    Wish wanted = wish();
    isDisturbed_ = isMessageUp();
    const bool takesOrders = locked_.isEmpty() && pad->view.find<HandedOrders>();
    if (takesOrders && dice.chance(20)) return takeQuote(wanted);
    if (takesOrders && dice.chance(8)) return takeHolding(wanted);
    wantMore(wanted, instrument(wanted));
    note(u"wants "_s + wanted.text());
    if (locked_.isEmpty()) chooseExchange(wanted);
    chooseSide(wanted);
    if (locked_.isEmpty()) typeCode(wanted);
    if (staysWithOne_ && locked_.isEmpty()) {
      press(Qt::Key_F15);
      staysWithOne_ = pad->view.fields().isLocked(PadField::Symbol);
      if (staysWithOne_) locked_ = wanted.code;
      note(u"locks "_s + locked_);
    }
    enterRest(wanted);
  }

  void enterRest(Wish wanted) {
    const int way = dice.below(10);
    const bool hasPriceKeys = knows("FOCPRICE") && zone().isHongKong() && wanted.more.empty();
    const int key = wanted.side == 'B' ? Qt::Key_F5 : Qt::Key_F6;
    if (way < 2 && hasPriceKeys) {
      takeMostOrType(wanted);
      wantBest(wanted);
      return submit(wanted, wanted.side == 'B' ? Qt::Key_F2 : Qt::Key_F3);
    }
    const bool isOther = locked_.isEmpty() || asked_.empty() || asked_.back().wish.type.isEmpty();
    if (way == 2 && isOther && wanted.more.empty() && !isMainland(wanted.exchange) && takeType(u"MO"_s)) {
      wanted.type = u"MO"_s;
      wanted.price = 0;
    } else if (way == 3 && hasPriceKeys) {
      takeMostOrType(wanted);
      wantBest(wanted);
      press(wanted.side == 'B' ? Qt::Key_F4 : Qt::Key_F9);
      return submit(wanted, key);
    } else {
      typePrice(wanted);
    }
    if (losesLinks_ && dice.chance(15)) loseLink(200 + dice.below(3000));
    if (locked_.isEmpty() && pad->view.find<HandedOrders>() && dice.chance(5)) return takeQuote(wish());
    if (locked_.isEmpty() && wanted.price && dice.chance(10)) {
      note(u"takes another share"_s);
      click(pad->code());
      return placeOne();
    }
    if (wanted.more.empty() && dice.chance(10) && takeMost(wanted)) return submit(wanted, key);
    if (wanted.more.empty() && dice.chance(5)) takeMost(wanted);
    if (wanted.more.empty() && dice.chance(10) && seesOneLot(wanted)) return submit(wanted, key);
    wanted.takesAll = false;
    typeQuantity(wanted);
    enterMore(wanted);
    const bool takesPrices = padInFront().market != Market::Fractions && pad->view.find<HandedOrders>();
    if (wanted.price && pads_ == 1 && locked_.isEmpty() && takesPrices && dice.chance(10)) clickPrice(wanted);
    if (dice.chance(10)) {
      note(u"changes their mind"_s);
      return beginAnew();
    }
    if (wanted.price && dice.chance(10)) {
      note(u"takes another price"_s);
      wanted.price = best(wanted);
      typePrice(wanted);
    }
    if (wanted.price && knows("PXUP") && !losesLinks_ && dice.chance(10)) {
      note(u"goes up three steps"_s);
      for (int i = 0; i < 3; ++i) press(Qt::Key_F13);
      wanted.price = toDouble(instrument(wanted).ticks->up(toPrice(wanted.price), 3));
    }
    submit(wanted, key);
    if (!confirms_ && dice.chance(10)) {
      note(u"presses again, impatiently"_s);
      isDisturbed_ = true;
      press(key);
    }
  }

  // They press a key that does nothing here, and go on in the rhythm of their hands, whatever the program says.
  void slip() {
    const bool hasOneSide = pad->view.sides().buttons().size() == 1 && !has(PadField::Side);
    if (!hasOneSide || !locked_.isEmpty() || !knows("ORDERBUY")) return;
    const bool buys = pad->view.side() == BuySide;
    const int other = buys ? Qt::Key_F6 : Qt::Key_F5;
    click(pad->code());
    const QScopedValueRollback blind(reaction, 60'000);
    note(u"takes the pad for one of the other side"_s);
    for (int orders = 0; orders < 4; ++orders) {
      typeInRhythm(wish());
      press(other);
      enterByHabit();
    }
    beginAnew();
  }
  void typeInRhythm(const Wish& wanted) {
    for (const QString& text : {wanted.code, inDigits(wanted.price), inDigits(wanted.quantity)}) {
      if (text != wanted.code) enterByHabit();
      type(text);
    }
  }
  void enterByHabit() {
    pass(platform::frontDialog() ? 1000 : 300);  // a dialog gets a glance
    press(Qt::Key_Return, u"\r"_s);
    pass(300);
  }

  // Once for each side: there is nothing left after that.
  bool takeMost(Wish& wanted) {
    const bool isTaken = std::ranges::any_of(
        asked_, [&](const Asked& one) { return one.wish.takesAll && one.wish.side == wanted.side; });
    const bool isCompact = knows("STLMAXB");
    // A compact pad works it out by the price, which a market order has not.
    if (isTaken || !(isCompact ? wanted.type.isEmpty() : knows(wanted.side == 'B' ? "MAXB" : "MAXS"))) return false;
    note(u"takes all"_s);
    wanted.takesAll = true;
    const auto [buying, selling] =
        isCompact ? std::pair(Qt::Key_F20, Qt::Key_F21) : std::pair(Qt::Key_F14, Qt::Key_F16);
    press(wanted.side == 'B' ? buying : selling);
    return true;
  }

  // The key that follows comes as quickly as any. For a locked code, a number that is typed begins the next order.
  void takeMostOrType(Wish& wanted) {
    if (locked_.isEmpty() && dice.chance(30)) {
      chooseSide(wanted);  // which the answer to the last order may have cleared
      if (takeMost(wanted)) return;
    }
    typeQuantity(wanted);
  }

  // They leave the quantity as it stands.
  bool seesOneLot(Wish& wanted) {
    const double lot = instrument(wanted).lotSize;
    for (int wait = 0; wait < 3000 && pad->quantity().value() != lot; wait += 100) pass(100);
    if (wanted.takesAll || pad->quantity().value() != lot || pad->code().text() != wanted.code) return false;
    note(u"takes one lot, as it stands there"_s);
    wanted.quantity = lot;
    return true;
  }

  void clickOnPrice(const Wish& wanted) {
    act([wanted] {
      orderOpeners().OpenOrderFromQuote(
          {.exchange = wanted.exchange, .symbol = wanted.code, .price = wanted.price, .side = wanted.orderSide()});
    });
    lookAtPad();
  }

  // Another price of the share that stands in the pad. After an order that is still on its way, the pad begins anew.
  void clickPrice(Wish& wanted) {
    wanted.price = best(wanted);
    note(u"clicks on another price: "_s + wanted.text());
    const COrderTicketView* before = &pad->view;
    clickOnPrice(wanted);
    if (&pad->view != before) throw Interrupted();  // it has gone to another pad
    if (pad->quantity().value() != wanted.quantity && fault.isEmpty())
      fault = u"a clicked price changes the quantity"_s;
    enterMore(wanted);
  }

  // A double click on a price somewhere else
  void takeQuote(Wish wanted) {
    wanted.price = best(wanted);
    note(u"clicks on a price: "_s + wanted.text());
    clickOnPrice(wanted);
    wantMore(wanted, instrument(wanted));
    typeQuantity(wanted);
    enterMore(wanted);
    submit(wanted, wanted.side == 'B' ? Qt::Key_F5 : Qt::Key_F6);
  }

  // "…" in the list of holdings
  void takeHolding(Wish wanted) {
    wanted.side = 'S';
    note(u"sells a holding: "_s + wanted.text());
    act([wanted, zone = zone()] {
      orderOpeners().OpenOrderFromHolding({.exchange = wanted.exchange,
                                           .symbol = wanted.code,
                                           .orderType = zone.isGlobal() ? u"PL"_s : u"LL"_s,
                                           .zone = zone,
                                           .quantity = wanted.quantity,
                                           .side = SellSide});
    });
    lookAtPad();
    wantMore(wanted, instrument(wanted));
    typePrice(wanted);
    enterMore(wanted);
    submit(wanted, Qt::Key_F6);
  }

  void submit(const Wish& wanted, int key) {
    asked_.push_back({wanted});
    note(u"presses %1 for %2; sees %3 at %4, %5"_s.arg(QKeySequence(key).toString(), wanted.text(), pad->code().text(),
                                                       pad->price().text(), pad->quantity().text()));
    const bool isPlain = key == Qt::Key_F5 || key == Qt::Key_F6;
    const QList<QWidget*> buttons = pad->view.sides().buttons();
    const bool hasKey = knows("ORDERBUY");
    const bool isClicked =
        isPlain && (!hasKey || dice.chance(20)) && click(*buttons.at(buttons.size() > 1 && wanted.side == 'S'));
    if (!isClicked && !hasKey) excuse();  // the button is out of sight
    if (isClicked ? isMessageUp() : !press(key)) excuse();
    if (!confirms_) return;
    if (dice.chance(50)) {
      confirm();
      if (isDisturbed_) throw Interrupted();  // that was a message
      return;
    }
    for (int wait = 0; wait < 3000 && !platform::frontDialog(); wait += 100) pass(100);
    while (confirmation()) {
      pass(700 + dice.below(800));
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
      if (QApplication::activePopupWidget()) press(Qt::Key_Escape);  // a list that the message has found open
      press(Qt::Key_F8);
      click(pad->code());
    } catch (const Interrupted&) {
      beginAnew();
    }
  }

  const int seed_;
  Dice slips_{quint32(seed_)};  // of their own, so that the other orders of a seed stay the same
  std::vector<Asked> asked_;
  std::map<QString, std::vector<std::pair<std::chrono::milliseconds, Quote>>> quotes_;
  int line_ = 0, messages_ = 0;
  int pads_ = 0;
  bool staysWithOne_ = false;
  QString locked_;  // the only share that they trade
  bool confirms_ = false;
  bool pricesMove_ = false;
  bool losesLinks_ = false;
  bool isDisturbed_ = false;  // by a message, in the midst of this order
};

}  // namespace

// Each in a program and a market of their own, so that a seed does the same again.
TEST(RandomTrader, TheMarketGetsWhatWasMeantOrTheTraderIsTold) {
  const QStringList seeds = qEnvironmentVariable("HALVEX_SEEDS", u"1-20"_s).split(u'-');
  Tally tally;
  for (int seed = seeds.front().toInt(); seed <= seeds.back().toInt(); ++seed) {
    Trader trader(seed);
    Script::run([&] { trader.play(); }, 0);
    trader.addTo(tally);
    EXPECT_TRUE(trader.fault.isEmpty()) << qPrintable(trader.story.join(u'\n') + u"\n==> "_s + trader.fault);
  }
  tally.print();
}
