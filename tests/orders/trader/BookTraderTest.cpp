// A trader at the order books: see ListTrader.h.
#include <QComboBox>
#include <QMenu>
#include <QScopedValueRollback>
#include <QTest>

#include <ranges>

#include "controls/edit/CSymbolEdit.h"
#include "controls/tab/CEnTabCtrl.h"
#include "model/records/WholeOrder.h"
#include "model/requests/Requests.h"
#include "orders/book/OrderBookView.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/OrderDialog.h"
#include "orders/change/OrderLookups.h"
#include "orders/trader/BookUser.h"
#include "platform/windows/KeyboardPlace.h"
#include "shell/dialogs/CMessageDlg.h"
#include "support/MarketOrders.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

struct Action {
  int caption;
  Qt::Key key;
  const char* requests;
};
constexpr Action kCancel{Text::CancelOrderButton, Qt::Key_F10, "ORDERS_REQUEST_CANCEL"},
    kRelease{Text::ReleaseButton, Qt::Key_F7, "ORDERS_HELD_TO_NEW_SINGLE ORDERS_HELD_TO_NEW_MULTIPLE"},
    kHide{Text::HiddenButton, Qt::Key_F9, "ORDERS_HIDDEN ORDERS_HIDDENS"};

class BookTrader : public BookUser {
 public:
  explicit BookTrader(int seed) : BookUser(seed) {
    for (const char* name : {"HV_KEYSTROKE_ORDERBOOK", "HV_KEYSTROKE_GLOBAL_ORDERBOOK"})
      setOption(name, u"F1,MODIFYINCSPD;F3,MODIFYPRICE;F4,MODIFYQTY;F7,RELEASE;F9,HIDDEN;F10,CANCEL;"_s);
    // A question whether they mean this order comes as a surprise, like a message.
    isAwaited = [](const QDialog& dialog) {
      const auto* change = dynamic_cast<const OrderDialog*>(&dialog);
      const auto* question = dynamic_cast<const CMessageDlg*>(&dialog);
      return (change && change->isChoiceCertain()) || (question && question->m_bEnterConfirms);
    };
    // A tip that names an order tells them that they have reached another one.
    onTip = [this](const QString& tip) {
      const COrders* order = orders_->selectedRecord();
      if (order && tip.contains(orderAndPrice(*order)) && !wishes_.empty()) wishes_.back().mayStay = true;
    };
    market.onRequest = [this](const XmlNode& request) { hearRequest(request); };
  }

 private:
  // All parts of a split order have one.
  QString rootOf(const QString& number) {
    const Order* order = market.market.orders.find(number);
    return order && !order->firstPart.isEmpty() ? order->firstPart : number;
  }
  void hearRequest(const XmlNode& request) {
    if (!request.name().startsWith(u"ORDERS_") || request.name().contains(u"LIST")) return;
    note(u"  -> "_s + request.xml());
    QStringList numbers = request.attr("OrderNoList").split(u',', Qt::SkipEmptyParts);
    if (numbers.isEmpty()) numbers << request.attr("OrderNo");
    for (const QString& number : numbers) judge(request, rootOf(number));
    if (request.name() != u"ORDERS_REQUEST_MODIFY") return;
    asked_[numbers[0]] = {request.attr("Price").toDouble(), request.attr("Qty").toDouble()};
    changedAt_[numbers[0]] = platform::steadyNow();
  }
  bool isOpen(const Wish& wish) override {
    const auto hidesIt = [&](const Wish& one) { return one.number == wish.number && one.words == u"Hidden"; };
    if (std::ranges::any_of(wishes_, hidesIt)) return false;
    const Order* order = market.market.orders.find(wish.row);
    return wish.words == u"Release" ? order->status == OrderStatus::Held : order->isWorking();
  }

  struct Seen : Row {
    double price = 0, quantity = 0;
    bool isSplit = false, canCancel = false, canModify = false, canRelease = false;
  };
  Seen seen(const Row& row) {
    const COrders& order = *orders_->record(row.row);
    return {{row},
            order.Price,
            order.OrderQty,
            !order.ROrderNo.isEmpty() && wholeOf(order).IsGroupSummary,
            isAllowed(order, &COrders::CanCancel),
            isAllowed(order, &COrders::CanModify),
            isAllowed(order, &COrders::CanRelease)};
  }
  // What they have asked for before stays, though the order may not show it yet.
  struct Asked {
    double price = 0, quantity = 0;
  };
  Asked asked(const Seen& it) { return asked_.value(it.number, {it.price, it.quantity}); }
  // What it may be by now counts, too.
  const COrders& now(const Seen& it) { return *app.m_mainStorage.orders.GetDisplayOrder(it.number); }
  double ticksFrom(double price, const Seen& it, int steps) {
    return toDouble(moved(*market.market.orders.find(it.number), toPrice(price), steps));
  }

  void wishAction(const Seen& it, const Action& action) {
    const QStringList names = QString(QLatin1String(action.requests)).split(u' ');
    wish({.number = rootOf(it.number),
          .isMet = [names](const XmlNode& request) { return names.contains(request.name()); },
          .words = textOf(action.caption),
          .row = it.number,
          .mayStay = &action == &kHide,
          .hasParts = it.isSplit});
  }
  // Or so many steps from the price that it has by then.
  void wishTerms(const Seen& it, std::vector<double> prices, std::vector<double> quantities, const QString& words,
                 std::optional<int> steps = {}) {
    const auto isAmong = [](const std::vector<double>& wanted, const QString& value) {
      return std::ranges::any_of(wanted, [&](double one) { return std::abs(one - value.toDouble()) < 1e-6; });
    };
    wish({.number = rootOf(it.number),
          .isMet =
              [=, this, isSplit = it.isSplit](const XmlNode& request) {
                const bool isStep = steps && isAmong({ticksFrom(now(it).Price, it, *steps)}, request.attr("Price"));
                return request.name() == u"ORDERS_REQUEST_MODIFY" &&
                       (isStep || isAmong(prices, request.attr("Price"))) &&
                       (isSplit || isAmong(quantities, request.attr("Qty"))) && request.attr("OCOPx").isEmpty();
              },
          .words = u"%1 %2 at %3"_s.arg(words).arg(quantities[0]).arg(prices[0]),
          .row = it.number,
          .hasParts = it.isSplit});
  }

  void answer() {
    if (confirms_) {
      if (dice_.chance(50)) moment(500);
      press(Qt::Key_Return, u"\r"_s);
    }
    awaitList();
  }

  Row looksAgain(const Row& row) {
    return {row.number, orders_->rowOf(*app.m_mainStorage.orders.GetDisplayOrder(row.number))};
  }
  void run(const Seen& target, const Action& action) {
    wishAction(target, action);
    const int way = dice_.below(4);
    if (way == 0 && clickButton(*book_, buttonText(textOf(action.caption)))) return answer();
    const auto place = placeOf(looksAgain(target), book_->FindColumn(OrderColumn::Symbol) - 1);
    if (way == 1 && place) {
      note(u"  by the menu"_s);
      clickAt(*place, {}, Qt::RightButton);
      moment(200);
      auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
      if (!menu) return excuse();
      const auto isIt = [&](const QAction* entry) { return entry->text().startsWith(textOf(action.caption)); };
      const QList<QAction*> entries = menu->actions();
      const auto entry = std::ranges::find_if(entries, isIt);
      byItself([menu, entry = QPointer(*entry)] {
        const platform::Turn user(platform::Turn::User);
        menu->close();
        if (entry && entry->isEnabled()) entry->trigger();
      });
      return answer();
    }
    press(action.key);
    answer();
  }

  void actOn(const std::vector<Row>& rows, int from, int to) override {
    if (books_.size() > 1 && dice_.chance(30)) {
      note(u"goes to the other book"_s);
      return look(*books_[books_[0] == book_]);
    }
    if (dice_.chance(4)) return filter();
    const Seen target = seen(rows[size_t(to)]);
    if (!target.canCancel) return pass(100);
    if (!platform::frontDialog() && !book_->isAncestorOf(QApplication::focusWidget())) from = -1;
    if (book_->FindColumn(OrderColumn::Cancel) && dice_.chance(20)) return clickInRow(target);
    std::vector<Seen> together{target};
    if (dice_.chance(20))
      for (const Row& row : rows)
        if (const Seen one = seen(row);
            one.canCancel && row.row != target.row && together.size() < 3 && dice_.chance(15))
          together.push_back(one);
    const Seen next = seen(rows[std::min(size_t(to) + 1, rows.size() - 1)]);
    goTo(rows, from, to, book_->FindColumn(OrderColumn::Symbol) - 1);
    if (together.size() > 1) return cancelTogether(together);
    if (next.number != target.number && dice_.chance(8)) return cancelWithNext(target, next);
    actOnChosen(target);
  }

  void cancelWithNext(const Seen& target, const Seen& next) {
    press(Qt::Key_Down, {}, Qt::ShiftModifier);
    for (const Seen& one : {target, next}) wishAction(one, kCancel);
    press(Qt::Key_F10);
    answer();
  }

  void cancelTogether(const std::vector<Seen>& orders) {
    for (const Seen& one : orders | std::views::drop(1)) {
      note(u"  adds "_s + one.number);
      const auto place = placeOf(looksAgain(one), book_->FindColumn(OrderColumn::Symbol) - 1);
      if (place) clickAt(*place, Qt::ControlModifier);
    }
    for (const Seen& one : orders) wishAction(one, kCancel);
    press(Qt::Key_F10);
    answer();
  }

  void actOnChosen(const Seen& target) {
    const int what = dice_.below(8);
    if (target.canRelease && dice_.chance(50)) return run(target, kRelease);
    if (what < 3 || !target.canModify) return run(target, kCancel);
    if (what == 3) {
      wishStep(target, 1);
      press(Qt::Key_F1);
      return answer();
    }
    if (what < 6) {
      const double price = ticksFrom(target.price, target, -1 - dice_.below(5));
      wishTerms(target, {price}, {target.quantity, now(target).OrderQty, asked(target).quantity}, u"F3"_s);
      return typeTerms(Qt::Key_F3, QString::number(price));
    }
    if (what == 7 || target.isSplit) return run(target, kHide);
    const double lot = market.market.orders.find(target.number)->instrument->lotSize;
    changeQuantity(target, std::floor(target.quantity * 2 / 3 / lot) * lot);
  }

  // The exchange may take no change now. They read that, and type the same once more, without looking where.
  void changeQuantity(const Seen& target, double quantity) {
    const auto wishIt = [&] {
      wishTerms(target, {target.price, now(target).Price, asked(target).price}, {quantity}, u"F4"_s, 0);
    };
    Order& order = *market.market.orders.find(target.number);
    std::optional<QScopedValueRollback<Order::Pending>> refused;
    if (!order.pending && dice_.chance(30)) refused.emplace(order.pending, Order::Changing);
    wishIt();
    typeTerms(Qt::Key_F4, QString::number(quantity));
    if (!refused) return;
    pass(2 * line_ + 900);
    refused.reset();
    if (!dynamic_cast<MessageDialog*>(platform::frontDialog())) return;
    confirm();
    if (!dynamic_cast<OrderDialog*>(platform::frontDialog())) return;
    wishIt();
    typeIn(QString::number(quantity));
  }

  void wishStep(const Seen& target, int steps) {
    const std::vector quantities{target.quantity, now(target).OrderQty, asked(target).quantity};
    wishTerms(target, {ticksFrom(target.price, target, steps)}, quantities, u"one step"_s, steps);
    // A second step waits until the first has been taken.
    wishes_.back().mayStay |= platform::steadyNow() - changedAt_.value(target.number, -1h) < 1s;
    wishes_.back().mayStay |= isAboutToChange(now(target));
  }

  void clickInRow(const Seen& target) {
    const int column = dice_.oneOf(std::array{OrderColumn::Cancel, OrderColumn::PriceUp, OrderColumn::PriceDown});
    const auto place = placeOf(target, book_->FindColumn(column) - 1);
    if (!place || (column != OrderColumn::Cancel && !target.canModify)) return;
    pass(50);
    moment(80);
    if (column == OrderColumn::Cancel)
      wishAction(target, kCancel);
    else
      wishStep(target, column == OrderColumn::PriceUp ? 1 : -1);
    wishes_.back().mayStay = true;
    clickAt(*place);
    answer();
  }

  void typeTerms(Qt::Key key, const QString& typed) {
    press(key);
    moment(40);
    typeIn(typed);
  }
  // The keys run through all fields to the button.
  void typeIn(const QString& typed) {
    type(typed);
    const auto* dialog = dynamic_cast<OrderDialog*>(platform::frontDialog());
    for (int i = 0; i < 6 && dialog && !qobject_cast<QAbstractButton*>(QApplication::focusWidget()); ++i)
      press(Qt::Key_Return, u"\r"_s);
    moment(60);
    press(Qt::Key_Return, u"\r"_s);
    if (dice_.chance(50)) awaitList();
  }

  void filter() {
    auto* code = book_->findChild<CSymbolEdit*>();
    auto* subject = code->parentWidget()->findChild<QComboBox*>();
    const QString wanted = dice_.chance(50) ? anyShare() : QString();
    note(u"filters by "_s + wanted);
    act([=] { subject->setCurrentIndex(wanted.isEmpty() ? 0 : 1); });
    if (wanted.isEmpty() || !code->isVisible()) return;
    click(*code);
    type(wanted);
    if (dice_.chance(50)) press(Qt::Key_Return, u"\r"_s);
  }

  QMap<QString, std::chrono::milliseconds> changedAt_;
  QMap<QString, Asked> asked_;
};

}  // namespace

TEST(BookTrader, WhatIsSentIsMeantForTheOrderInSight) { playSeeds<BookTrader>(QStringLiteral("1-8")); }
