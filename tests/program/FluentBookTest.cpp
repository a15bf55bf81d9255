// A trader works their order book with quick hands, by keys and mouse, while the market fills, changes and cancels.
// Each change or cancel that the market gets names the order that they had looked at before their hands moved, with
// what they typed; each that they meant arrives, unless they are told, or the order no longer allows it.
//
// All chance comes from a seed. HALVEX_SEEDS=200-260 plays these instead of the usual few.
#include <QTest>

#include <random>

#include "core/XmlNode.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/OrderDialog.h"
#include "platform/windows/KeyboardPlace.h"
#include "program/BookJourney.h"
#include "resources/Text.h"
#include "session/guard/CReConnectDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/views/CChildFrame.h"
#include "support/Hands.h"

using namespace Qt::StringLiterals;

namespace {

constexpr char kCancel[] = "ORDERS_REQUEST_CANCEL", kModify[] = "ORDERS_REQUEST_MODIFY",
               kRelease[] = "ORDERS_HELD_TO_NEW";

struct Goods {
  const char* symbol;
  double price, tick;
  int lot, decimals;
};
constexpr Goods kHongKongGoods{"00728", 39, .05, 500, 3}, kUsGoods{"ACRN", 190, .01, 10, 4};

class FluentBook : public BookJourney, public testing::WithParamInterface<Zone> {
 protected:
  FluentBook() {
    zone = GetParam();
    if (zone.isGlobal()) {
      setSetting("HV_W_Wnd", "HV_W_OrdBkGlobal,HV_W_OrdBkHK;Y");
      setSetting("HV_POS_OrdBkGlobal_0", "0,0,400,780;0;S");
    }
    setSetting(
        zone.pick("HV_KEYSTROKE_ORDERBOOK", "HV_KEYSTROKE_GLOBAL_ORDERBOOK"),
        "F1,MODIFYINCSPD;F2,MODIFYDECSPD;F3,MODIFYPRICE;F4,MODIFYQTY;F6,MODIFYDECLOT;F10,CANCEL;"
        "Ctrl+F7,RELEASE;F8,CANCELLASTORDER;F11,CANCELFIRSTORDER;F12,MODIFYLASTORDERPRICE;Ctrl+F3,MODBESTBID;Ctrl+F9,"
        "CANCELALLORDERS;");
    market.run([](PracticeMarket& m) {
      for (Account& one : m.accounts.all())
        for (auto& [currency, balance] : one.cash) balance.ledger = 1e9;
    });
  }

  struct Row {
    QString number;
    double price, quantity, filled;
    bool canCancel, canModify, canRelease;
    QPoint text, cancel, up, down;  // on the screen
  };
  struct Wish {
    const char* request;
    QString number;
    std::vector<double> prices = {}, quantities = {};  // any of them; none: whatever
    QString words = {};
    bool mayStay = false;  // nobody is told of a click that a row has not taken: they see it
    qsizetype toldBefore = 0;
  };

  int pick(int n) { return int(dice_() % unsigned(n)); }
  bool chance(int percent) { return pick(100) < percent; }
  void note(const QString& line) { story_ += u"%1 %2\n"_s.arg(time_.elapsed(), 6).arg(line); }

  void pause(int ms) {
    QElapsedTimer time;
    time.start();
    Script::waits([&] { return time.elapsed() >= ms; });
  }
  void takeKeyboard() {
    if (platform::frontDialog()) return;
    CMainFrame& main = program->app().mainFrame();
    if (QGuiApplication::focusWindow() == main.windowHandle()) return;
    main.activateWindow();
    Script::waits([&] { return QGuiApplication::focusWindow() == main.windowHandle(); }, 300);
  }
  // Whether they mean this order: an Enter says no, and they see that.
  static bool isUncertain(const QWidget* dialog) {
    const auto* change = dynamic_cast<const OrderDialog*>(dialog);
    const auto* question = dynamic_cast<const CMessageDlg*>(dialog);
    return (change && !change->isChoiceCertain()) || (question && !question->m_bEnterConfirms);
  }
  void key(int code, const QString& text = {}) {
    told_ += isUncertain(platform::frontDialog());
    takeKeyboard();
    Script::act(qApp, [=] { hands::hold(code, 0, text); });
  }
  void write(const QString& text) {
    for (const QChar c : text) key(c.unicode(), c);
  }
  void click(const QPoint& at) {
    Script::act(qApp, [=] { QCursor::setPos(at); });
    pause(pick(30));
    Script::act(qApp, [=] {
      if (QWidget* window = platform::frontDialog(); window && !window->geometry().contains(at)) return;
      hands::click(at);
    });
  }

  std::vector<Row> rowsInSight() {
    std::vector<Row> rows;
    const auto at = [&](int row, int column) {
      const QModelIndex cell = grid->model()->index(row, book->FindColumn(column) - 1);
      return grid->viewport()->mapToGlobal(grid->visualRect(cell).center());
    };
    for (int row = 0; row < grid->model()->rowCount(); ++row) {
      const COrders* order = grid->record(row);
      const QPoint text = at(row, OrderColumn::Symbol);
      if (!order || !grid->viewport()->rect().contains(grid->viewport()->mapFromGlobal(text))) continue;
      rows.push_back({order->OrderNo, order->Price, order->OrderQty, order->CumQty, order->CanCancel, order->CanModify,
                      order->CanRelease, text, at(row, OrderColumn::Cancel), at(row, OrderColumn::PriceUp),
                      at(row, OrderColumn::PriceDown)});
    }
    return rows;
  }
  QString selected() const {
    const COrders* order = grid->selectedRecord();
    return order ? order->OrderNo : QString();
  }

  Order order(PracticeMarket& m) {
    const double price = goods_.price - goods_.tick * pick(20);
    const int quantity = goods_.lot * (3 + pick(9));
    return zone.isGlobal() ? demoUsOrder(m, 'B', goods_.symbol, quantity, price)
                           : demoOrder(m, 'B', goods_.symbol, quantity, price);
  }
  void somethingHappens() {
    const int kind = pick(8);
    market.run([&](PracticeMarket& m) {
      std::vector<Order*> working;
      for (Order& one : m.orders.all())
        if (one.isInMarket() && !one.pending) working.push_back(&one);
      if (kind == 0 || working.size() < 6) {
        Order one = order(m);
        if (chance(25)) one.set(Order::HeldMark, 'H');
        return note(u"    new "_s + m.orders.place(std::move(one)).number);
      }
      Order& one = *working[size_t(pick(int(working.size())))];
      if (kind < 4) {
        note(u"    filled "_s + one.number);
        m.orders.fill(one, one.left(), one.price);
      } else if (kind == 4) {
        note(u"    partly filled "_s + one.number);
        m.orders.fill(one, std::min<double>(goods_.lot, one.left()), one.price);
      } else if (kind < 7) {
        note(u"    cancelled elsewhere "_s + one.number);
        m.orders.cancel(one);
      } else {
        const double price = goods_.price - goods_.tick * pick(20);
        note(u"    changed elsewhere %1 to %2"_s.arg(one.number).arg(price));
        m.orders.change(one, {.quantity = one.quantity, .price = toPrice(price)});
      }
    });
  }
  void moment(int atMost) {
    if (chance(30)) somethingHappens();
    if (cuts_ && chance(3)) {
      note(u"  the link breaks"_s);
      cutLinks();
    }
    pause(pick(atMost));
  }

  // Reads what has come up, and puts it away.
  void readMessages() {
    while (QWidget* dialog = platform::frontDialog()) {
      ++told_;
      if (auto* lost = Program::find<CReConnectDlg>(); lost && lost == dialog) {
        note(u"  reconnects"_s);
        program->press(*lost, program->text(Text::ReConnect));
        Script::waits([&] { return program->app().isConnected() && program->app().m_mainStorage.AllLoaded; });
        pause(pick(500));
        continue;
      }
      QStringList words;
      for (const QLabel* label : dialog->findChildren<QLabel*>())
        if (label->isVisible() && label->text().size() > 12) words << label->text().left(150);
      note(u"  reads "_s + dialog->windowTitle() + u": "_s + words.join(u'|').simplified());
      Script::act(dialog, [dialog] { dialog->close(); });
    }
    told_ += program->alerts.take().size();
  }

  // A step counts from what the order has by now.
  double priceOf(const QString& number) const {
    const COrders* order = program->app().m_mainStorage.orders.GetOrder(number);
    return order ? order->Price : 0;
  }
  // On a busy machine the hands may be so slow that the trader has seen the rows move, and takes what they get.
  void noteSlowHands(int quickest) { hasSeen_ = hasSeen_ || sinceLook_.elapsed() > quickest; }
  void wishStep(const Row& target, bool up, const QString& words) {
    const double tick = up ? goods_.tick : -goods_.tick;
    const std::vector prices{target.price + tick, priceOf(target.number) + tick};
    const bool again = std::exchange(lastStepped_, target.number) == target.number;  // which waits a moment
    wish({.request = kModify, .number = target.number, .prices = prices, .words = words, .mayStay = again});
  }
  void wish(Wish one) {
    one.toldBefore = told_;
    noteSlowHands(500);
    if (hasSeen_) one.number.clear();
    note(u"  %1 %2 (selected: %3)"_s.arg(one.words, one.number, selected()));
    wishes_.push_back(std::move(one));
  }

  QString endOf(bool last) {
    QString number;
    for (const COrders* one : program->app().m_mainStorage.orders.GetZoneOrders(zone))
      if (one->isLinked() && one->CanCancel && (number.isEmpty() || (one->OrderNo > number) == last))
        number = one->OrderNo;
    return number;
  }
  // The last order, or the first: the one that it was when they decided, or that it is by now.
  void cancelAtEnd() {
    const bool last = chance(50);
    const QString then = endOf(last);
    if (then.isEmpty()) return;
    for (int presses = chance(30) ? 2 : 1; presses > 0; --presses) {
      for (const QString& number : {then, endOf(last)})
        wish({.request = kCancel, .number = number, .words = last ? u"F8 last"_s : u"F11 first"_s, .mayStay = true});
      key(last ? Qt::Key_F8 : Qt::Key_F11);
      if (confirms_) key(Qt::Key_Return);
      pause(pick(150));
    }
  }

  void changeLast() {
    const QString then = endOf(true);
    const double price = goods_.price - goods_.tick * (20 + pick(20));
    for (const QString& number : {then, endOf(true)})
      wish({.request = kModify,
            .number = number,
            .prices = {price},
            .words = u"F12 last %1"_s.arg(price),
            .mayStay = true});
    typeTerms(Qt::Key_F12, QString::number(price, 'f', 2), 2);
    wishes_.back().number = endOf(true);
  }
  void cancelAll() {
    const std::vector<Row> seen = rowsInSight();
    note(u"cancels all"_s);
    moment(200);
    takeKeyboard();
    press(Qt::Key_F9, Qt::ControlModifier);
    pause(50);
    if (confirms_) key(Qt::Key_Return);
    pause(1200);
    readMessages();
    for (const Row& row : seen)
      if (row.canCancel) {
        EXPECT_FALSE(isStillWorking(row.number)) << qPrintable(row.number + u'\n' + story_);
      }
  }
  void clickButtonOf(const Row& target) {
    noteSlowHands(250);
    const int which = pick(3);
    if (which == 0) {
      wish({.request = kCancel, .number = target.number, .words = u"clicks x of"_s, .mayStay = true});
    } else {
      wishStep(target, which == 1, u"clicks arrow of"_s);
      wishes_.back().mayStay = true;
    }
    click(which == 0 ? target.cancel : which == 1 ? target.up : target.down);
    if (!confirms_) return;
    moment(60);
    key(Qt::Key_Return);
  }
  void goTo(const std::vector<Row>& rows, int from, int to) {
    if (from < 0 || std::abs(to - from) > 3 || chance(20)) {
      note(u"  clicks"_s);
      noteSlowHands(250);
      click(rows[size_t(to)].text);
      return moment(120);
    }
    for (; from != to; from += to > from ? 1 : -1) {
      note(to > from ? u"  down"_s : u"  up"_s);
      key(to > from ? Qt::Key_Down : Qt::Key_Up);
      moment(120);
    }
  }
  void cancelTogether(const Row& one, const Row& other) {
    note(u"  adds "_s + other.number);
    noteSlowHands(250);
    const QPoint at = grid->viewport()->mapFromGlobal(other.text);
    Script::act(qApp, [=, this] { QTest::mouseClick(grid->viewport(), Qt::LeftButton, Qt::ControlModifier, at); });
    for (const Row* row : {&one, &other}) wish({.request = kCancel, .number = row->number, .words = u"F10 both"_s});
    key(Qt::Key_F10);
    if (confirms_) key(Qt::Key_Return);
  }
  void typeTerms(int dialogKey, const QString& typed, int enters) {
    key(dialogKey);
    moment(40);
    write(typed);
    for (; enters > 0; --enters) key(Qt::Key_Return);
    moment(60);
    key(Qt::Key_Return);
  }
  // The exchange may take no change now. They read that, and type the same once more when the dialog has come back.
  void changeQuantity(const Row& target) {
    const QString typed = QString::number(target.quantity - goods_.lot);
    Wish one{.request = kModify,
             .number = target.number,
             .prices = {target.price, priceOf(target.number)},
             .quantities = {typed.toDouble()},
             .words = u"F4 %1"_s.arg(typed)};
    for (const Wish& before : wishes_)  // the order may not show it yet
      if (before.number == target.number)
        one.prices.insert(one.prices.end(), before.prices.begin(), before.prices.end());
    const bool isRefused = chance(30);
    const auto setBusy = [&](bool busy) {
      market.run(
          [&](PracticeMarket& m) { m.orders.find(target.number)->pending = busy ? Order::Changing : Order::Nothing; });
    };
    if (isRefused) setBusy(true);
    wish(one);
    typeTerms(Qt::Key_F4, typed, 1);
    if (!isRefused) return;
    const bool isBack = Script::waits([] { return dynamic_cast<OrderDialog*>(platform::frontDialog()); }, 2000);
    setBusy(false);
    if (!isBack) return;
    pause(900);
    wish(one);
    write(typed);
    for (int enters = 3; enters > 0 && platform::frontDialog(); --enters) key(Qt::Key_Return);
  }
  void actByKey(const Row& target) {
    const int what = target.canRelease && chance(60) ? 6 : pick(zone.isGlobal() ? 5 : 6);
    if (what == 5) {
      const double bid =
          market.run([&](PracticeMarket& m) { return toDouble(m.orders.find(target.number)->instrument->quote.bid); });
      wish({.request = kModify, .number = target.number, .prices = {bid}, .words = u"best bid"_s});
      takeKeyboard();
      press(Qt::Key_F3, Qt::ControlModifier);
      if (confirms_) {
        pause(500);
        key(Qt::Key_Return);
      }
      return;
    }
    if (what == 2) {
      wishStep(target, true, u"F1"_s);
      key(Qt::Key_F1);
    } else if (what == 3) {
      const double price = target.price - goods_.tick * (1 + pick(5));
      wish({.request = kModify, .number = target.number, .prices = {price}, .words = u"F3 %1"_s.arg(price)});
      return typeTerms(Qt::Key_F3, QString::number(price, 'f', 2), 2);
    } else if (what == 4) {
      return changeQuantity(target);
    } else {
      wish({.request = what == 6 ? kRelease : kCancel,
            .number = target.number,
            .words = what == 6 ? u"F7"_s : u"F10"_s});
      what == 6 ? press(Qt::Key_F7, Qt::ControlModifier) : key(Qt::Key_F10);
    }
    if (!confirms_) return;
    moment(60);
    key(Qt::Key_Return);
  }

  void actOnce() {
    readMessages();
    const std::vector<Row> rows = rowsInSight();
    if (rows.empty()) return somethingHappens();
    const auto current = std::ranges::find(rows, selected(), &Row::number);
    const int from = current == rows.end() ? -1 : int(current - rows.begin()), all = int(rows.size());
    const int to = from >= 0 && chance(60) ? std::clamp(from + pick(5) - 2, 0, all - 1) : pick(all);
    const Row &target = rows[size_t(to)], &other = rows[size_t(pick(all))];
    if (!target.canCancel || !target.canModify) return moment(30);
    if (chance(15)) return cancelAtEnd();
    if (chance(10)) return changeLast();
    if (chance(3)) return cancelAll();

    sinceLook_.start();
    hasSeen_ = false;
    QString list;
    for (const Row& row : rows) list += u' ' + row.number.right(2);
    note(u"looks at %1, at %2 in%3"_s.arg(target.number, from < 0 ? QString() : rows[size_t(from)].number, list));
    pause(50);
    moment(120);
    if (chance(25)) return clickButtonOf(target);
    goTo(rows, from, to);
    if (chance(15) && other.canCancel && other.number != target.number) return cancelTogether(target, other);
    actByKey(target);
  }

  static bool isAmong(const std::vector<double>& wanted, double value) {
    return wanted.empty() || std::ranges::any_of(wanted, [=](double one) { return std::abs(one - value) < 1e-6; });
  }
  bool isStillWorking(const QString& number) {
    return market.run([&](PracticeMarket& m) { return m.orders.find(number)->isWorking(); });
  }

  // Empty when all is well.
  QString faults(const QStringList& sent) {
    QString wrong;
    std::vector<Wish> open = wishes_;
    std::ranges::stable_partition(open,
                                  [](const Wish& one) { return one.number.isEmpty(); });  // these take what is left
    for (const QString& text : sent) {
      const XmlNode request = XmlNode::parse(text);
      const auto isMeant = [&](const Wish& one) {
        return text.contains(QLatin1String(one.request)) &&
               (one.number.isEmpty() ||
                (request.attr("OrderNo") == one.number && isAmong(one.prices, request.attr("Price").toDouble()) &&
                 isAmong(one.quantities, request.attr("Qty").toDouble())));
      };
      if (const auto meant = std::find_if(open.rbegin(), open.rend(), isMeant); meant != open.rend())
        open.erase(std::next(meant).base());
      else
        wrong += u"NOT MEANT: "_s + text + u'\n';
    }
    for (const Wish& one : open)
      if (!one.number.isEmpty() && !one.mayStay && told_ == one.toldBefore && isStillWorking(one.number))
        wrong += u"LOST: %1 %2\n"_s.arg(one.words, one.number);
    return wrong;
  }

  void play(int seed) {
    dice_.seed(unsigned(seed));
    time_.start();
    story_.clear();
    wishes_.clear();
    confirms_ = chance(40);
    auto& model = program->app().m_mainStorage;
    model.accounts.SetSetting(u"HV_OPT_CONFIRM_FLAG"_s, confirms_ ? u"YYY"_s : u"NNN"_s);
    model.options.LoadFromSettings();
    const int many = chance(60) ? 12 : 40;
    model.accounts.SetSetting(u"HV_OPT_NO_AUTO_SORT_ORDERBOOK"_s, chance(20) ? u"Y"_s : u"N"_s);
    model.options.LoadFromSettings();
    const int late = chance(50) ? 0 : pick(900);
    cuts_ = chance(30);
    const bool loses = !cuts_ && chance(20);
    market.run([&](PracticeMarket& m) {
      m.faults = {};
      m.settings.of(account)[u"HV_OPT_CONFIRM_FLAG"_s] = confirms_ ? u"YYY"_s : u"NNN"_s;  // for a new session
      for (Order& one : m.orders.all())
        if (one.isWorking()) m.orders.cancel(one);
      for (int i = 0; i < many; ++i) m.orders.place(order(m));
      for (const char* request : {kCancel, kModify})
        m.faults.answers.push_back({.request = QLatin1String(request),
                                    .times = loses && chance(50) ? 2 : 1000,
                                    .isDropped = loses,
                                    .delayMs = late});
    });
    clickTab(chance(70) ? "Queue" : "Whole");
    const int sortId = chance(60) ? OrderColumn::OrderNo : OrderColumn::Price;
    Script::act(grid, [=, this] { grid->sortBy(sortId, Qt::DescendingOrder); });
    note(u"confirms %1, late %2, sorted by %3"_s.arg(confirms_).arg(late).arg(sortId));
    pause(700);
    const qsizetype before = received(kCancel).size(), beforeToo = received(kModify).size(),
                    beforeThree = received("ORDERS_HELD_TO_NEW_SINGLE").size();
    for (int turn = 0; turn < 12; ++turn) {
      actOnce();
      moment(chance(30) ? 900 : 150);
    }
    pause(loses ? 11000 : late + 300);
    readMessages();
    const QString wrong = faults(received(kCancel).mid(before) + received(kModify).mid(beforeToo) +
                                 received("ORDERS_HELD_TO_NEW_SINGLE").mid(beforeThree));
    EXPECT_TRUE(wrong.isEmpty()) << "seed " << seed << '\n' << qPrintable(story_ + wrong);
  }

  const Goods& goods_ = GetParam().isGlobal() ? kUsGoods : kHongKongGoods;
  std::mt19937 dice_;
  QElapsedTimer time_, sinceLook_;
  bool hasSeen_ = false, confirms_ = false, cuts_ = false;
  QString lastStepped_;
  QString story_;
  std::vector<Wish> wishes_;
  qsizetype told_ = 0;
};

}  // namespace

TEST_P(FluentBook, WhatIsSentIsWhatTheTraderHadInSight) {
  run([&] {
    program->awaitDesktop();
    if (program->app().GetZone() != zone) press(Qt::Key_G, Qt::ControlModifier);
    ASSERT_TRUE(Script::waits([&] { return book->isVisible(); }));
    program->alerts.answers = false;
    const QString seeds = qEnvironmentVariable("HALVEX_SEEDS", u"13"_s);
    for (int seed = seeds.section(u'-', 0, 0).toInt(); seed <= seeds.section(u'-', -1).toInt(); ++seed) play(seed);
  });
}

INSTANTIATE_TEST_SUITE_P(, FluentBook, testing::Values(Zone::HongKong, Zone::Global));
