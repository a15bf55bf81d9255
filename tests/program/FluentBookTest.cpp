// A trader works their order book with quick hands, by keys and mouse, while the market fills, changes and cancels. Each
// change or cancel that the market gets names the order that they had looked at before their hands moved, with what they
// typed; each that they meant arrives, unless they are told, or the order no longer allows it.
//
// All chance comes from a seed. HALVEX_SEEDS=200-260 plays these instead of the usual few.
#include <QTest>

#include <random>

#include "core/XmlNode.h"
#include "orders/book/OrderColumns.h"
#include "program/BookJourney.h"
#include "resources/Text.h"
#include "shell/views/CChildFrame.h"
#include "support/Hands.h"

using namespace Qt::StringLiterals;

namespace {

constexpr char kCancel[] = "ORDERS_REQUEST_CANCEL", kModify[] = "ORDERS_REQUEST_MODIFY";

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
    setSetting(zone.pick("HV_KEYSTROKE_ORDERBOOK", "HV_KEYSTROKE_GLOBAL_ORDERBOOK"),
               "F1,MODIFYINCSPD;F2,MODIFYDECSPD;F3,MODIFYPRICE;F4,MODIFYQTY;F6,MODIFYDECLOT;F10,CANCEL;");
    market.run([](PracticeMarket& m) {
      for (Account& one : m.accounts.all())
        for (auto& [currency, balance] : one.cash) balance.ledger = 1e9;
    });
  }

  struct Row {
    QString number;
    double price, quantity, filled;
    bool canCancel, canModify;
    QPoint text, cancel, up, down;  // on the screen
  };
  struct Wish {
    const char* request;
    QString number;
    std::vector<double> prices, quantities;  // any of them; none: whatever
    QString words;
    bool isByRowButton = false;  // then the row shows whether the click was taken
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
    if (QApplication::activeModalWidget()) return;
    CMainFrame& main = program->app().mainFrame();
    if (QGuiApplication::focusWindow() == main.windowHandle()) return;
    main.activateWindow();
    Script::waits([&] { return QGuiApplication::focusWindow() == main.windowHandle(); }, 300);
  }
  void key(int code, const QString& text = {}) {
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
      if (QWidget* window = QApplication::activeModalWidget(); window && !window->geometry().contains(at)) return;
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
                      text, at(row, OrderColumn::Cancel), at(row, OrderColumn::PriceUp),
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
      if (kind == 0 || working.size() < 6) return note(u"    new "_s + m.orders.place(order(m)).number);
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
    pause(pick(atMost));
  }

  // Reads what has come up, and puts it away.
  void readMessages() {
    while (QWidget* dialog = QApplication::activeModalWidget()) {
      ++told_;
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
  void wish(Wish one) {
    one.toldBefore = told_;
    noteSlowHands(500);
    if (hasSeen_) one.number.clear();
    note(u"  %1 %2 (selected: %3)"_s.arg(one.words, one.number, selected()));
    wishes_.push_back(std::move(one));
  }

  void actOnce(bool confirms) {
    readMessages();
    const std::vector<Row> rows = rowsInSight();
    if (rows.empty()) return somethingHappens();
    const auto current = std::ranges::find(rows, selected(), &Row::number);
    int from = current == rows.end() ? -1 : int(current - rows.begin());
    const int to = from >= 0 && chance(60) ? std::clamp(from + pick(5) - 2, 0, int(rows.size()) - 1)
                                           : pick(int(rows.size()));
    const Row& target = rows[size_t(to)];
    if (!target.canCancel || !target.canModify) return moment(30);

    QString list;
    for (const Row& row : rows) list += u' ' + row.number.right(2);
    sinceLook_.start();
    hasSeen_ = false;
    note(u"looks at %1, at %2 in%3"_s.arg(target.number, from < 0 ? QString() : rows[size_t(from)].number, list));
    pause(50);
    moment(120);
    if (chance(25)) {  // the row's own buttons
      noteSlowHands(250);
      const int which = pick(3);
      const double step = (which == 1 ? 1 : -1) * goods_.tick;
      wish(which == 0 ? Wish{kCancel, target.number, {}, {}, u"clicks cancel of"_s, true}
                      : Wish{kModify, target.number, {target.price + step, priceOf(target.number) + step}, {}, u"clicks arrow of"_s, true});
      click(which == 0 ? target.cancel : which == 1 ? target.up : target.down);
      if (confirms) {
        moment(60);
        key(Qt::Key_Return);
      }
      return;
    }
    if (from < 0 || std::abs(to - from) > 3 || chance(20)) {
      note(u"  clicks"_s);
      noteSlowHands(250);
      click(target.text);
      moment(120);
    } else {
      for (; from != to; from += to > from ? 1 : -1) {
        note(to > from ? u"  down"_s : u"  up"_s);
        key(to > from ? Qt::Key_Down : Qt::Key_Up);
        moment(120);
      }
    }
    const double newPrice = target.price - goods_.tick * (1 + pick(5));
    switch (pick(5)) {
      case 0:
      case 1:
        wish({kCancel, target.number, {}, {}, u"F10"_s});
        key(Qt::Key_F10);
        break;
      case 2:
        wish({kModify, target.number, {target.price + goods_.tick, priceOf(target.number) + goods_.tick}, {}, u"F1"_s});
        key(Qt::Key_F1);
        break;
      case 3:
        wish({kModify, target.number, {newPrice}, {}, u"F3 %1"_s.arg(newPrice)});
        key(Qt::Key_F3);
        moment(40);
        write(QString::number(newPrice, 'f', 2));
        key(Qt::Key_Return);
        key(Qt::Key_Return);
        confirms = true;
        break;
      case 4: {
        const double quantity = target.quantity - goods_.lot;
        wish({kModify, target.number, {}, {quantity}, u"F4 %1"_s.arg(quantity)});
        key(Qt::Key_F4);
        moment(40);
        write(QString::number(quantity));
        key(Qt::Key_Return);
        confirms = true;
        break;
      }
    }
    if (!confirms) return;
    moment(60);
    key(Qt::Key_Return);
  }

  static bool isAmong(const std::vector<double>& wanted, double value) {
    return wanted.empty() || std::ranges::any_of(wanted, [=](double one) { return std::abs(one - value) < 1e-6; });
  }
  bool isStillPossible(const QString& number) {
    return market.run([&](PracticeMarket& m) { return m.orders.find(number)->isInMarket(); });
  }

  // Empty when all is well.
  QString faults(const QStringList& sent) {
    QString wrong;
    std::vector<Wish> open = wishes_;
    for (const QString& text : sent) {
      const XmlNode request = XmlNode::parse(text);
      const auto isMeant = [&](const Wish& one) {
        return text.contains(QLatin1String(one.request)) && (one.number.isEmpty() || (request.attr("OrderNo") == one.number &&
                                         isAmong(one.prices, request.attr("Price").toDouble()) &&
                                         isAmong(one.quantities, request.attr("Qty").toDouble())));
      };
      if (const auto meant = std::find_if(open.rbegin(), open.rend(), isMeant); meant != open.rend())
        open.erase(std::next(meant).base());
      else
        wrong += u"NOT MEANT: "_s + text + u'\n';
    }
    for (const Wish& one : open)
      if (!one.number.isEmpty() && !one.isByRowButton && told_ == one.toldBefore && isStillPossible(one.number))
        wrong += u"LOST: %1 %2\n"_s.arg(one.words, one.number);
    return wrong;
  }

  void play(int seed) {
    dice_.seed(unsigned(seed));
    time_.start();
    story_.clear();
    wishes_.clear();
    const bool confirms = chance(40);
    auto& model = program->app().m_mainStorage;
    model.accounts.SetSetting(u"HV_OPT_CONFIRM_FLAG"_s, confirms ? u"YYY"_s : u"NNN"_s);
    model.options.LoadFromSettings();
    const int late = chance(50) ? 0 : pick(900);
    market.run([&](PracticeMarket& m) {
      m.faults = {};
      for (Order& one : m.orders.all())
        if (one.isWorking()) m.orders.cancel(one);
      for (int i = 0; i < 12; ++i) m.orders.place(order(m));
      for (const char* request : {kCancel, kModify})
        m.faults.answers.push_back({.request = QLatin1String(request), .times = 1000, .delayMs = late});
    });
    clickTab(chance(70) ? "Queue" : "Whole");
    const int sortId = chance(60) ? OrderColumn::OrderNo : OrderColumn::Price;
    Script::act(grid, [=, this] { grid->sortBy(sortId, Qt::DescendingOrder); });
    note(u"confirms %1, late %2, sorted by %3"_s.arg(confirms).arg(late).arg(sortId));
    pause(700);
    const qsizetype before = received(kCancel).size(), beforeToo = received(kModify).size();
    for (int turn = 0; turn < 12; ++turn) {
      actOnce(confirms);
      moment(chance(30) ? 900 : 150);
    }
    pause(late + 300);
    readMessages();
    const QString wrong = faults(received(kCancel).mid(before) + received(kModify).mid(beforeToo));
    EXPECT_TRUE(wrong.isEmpty() && !qEnvironmentVariableIsSet("ALL")) << "seed " << seed << '\n' << qPrintable(story_ + wrong);
  }

  const Goods& goods_ = GetParam().isGlobal() ? kUsGoods : kHongKongGoods;
  std::mt19937 dice_;
  QElapsedTimer time_, sinceLook_;
  bool hasSeen_ = false;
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
    const QString seeds = qEnvironmentVariable("HALVEX_SEEDS", u"2"_s);
    for (int seed = seeds.section(u'-', 0, 0).toInt(); seed <= seeds.section(u'-', -1).toInt(); ++seed) play(seed);
  });
}

INSTANTIATE_TEST_SUITE_P(, FluentBook, testing::Values(Zone::HongKong, Zone::Global));
