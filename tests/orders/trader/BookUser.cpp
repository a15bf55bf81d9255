#include "orders/trader/BookUser.h"

#include "controls/tab/CEnTabCtrl.h"
#include "model/requests/Requests.h"
#include "orders/book/OrderColumns.h"
#include "support/MarketOrders.h"

using namespace Qt::StringLiterals;

namespace {

constexpr struct {
  const char* symbol;
  double price;
  int lot;
} kTraded[2][3] = {{{"00728", 39, 500}, {"00941", 70, 500}, {"00005", 60, 400}},
                   {{"ACRN", 190, 10}, {"NRTH", 50, 10}, {"WTRM", 20, 10}}};

}  // namespace

BookUser::BookUser(int seed) : ListTrader(seed), zone_(dice_.chance(70) ? Zone::HongKong : Zone::Global) {}

QString BookUser::anyShare() { return QLatin1String(kTraded[zone_.isGlobal()][dice_.below(3)].symbol); }

QString BookUser::numberOf(int row) const {
  const COrders* order = orders_->record(row);
  return order ? order->OrderNo : QString();
}

Price BookUser::moved(const Order& order, Price price, int steps) {
  const TickTable& ticks = *order.instrument->ticks;
  return steps < 0 ? ticks.down(price, -steps) : ticks.up(price, steps);
}

Order BookUser::order() {
  const auto& [symbol, price, lot] = kTraded[zone_.isGlobal()][dice_.below(3)];
  const char side = dice_.chance(70) ? 'B' : 'S';
  const auto make = zone_.isGlobal() ? demoUsOrder : demoOrder;
  Order order = make(market.market, side, symbol, lot * (3 + dice_.below(9)), price * (side == 'B' ? 1 : 1.2));
  order.price = moved(order, order.price, side == 'B' ? -dice_.below(20) : dice_.below(20));
  if (dice_.chance(15)) order.set(Order::HeldMark, 'H');
  if (zone_.isHongKong() && dice_.chance(10)) {
    order.set(Order::OneCancelsOther, 'S');
    order.set(Order::OtherCondition, side == 'B' ? '1' : '2');
    order.otherPrice = order.otherTrigger = moved(order, order.instrument->quote.last, side == 'B' ? 40 : -40);
  }
  return order;
}

void BookUser::begin() {
  if (app.GetZone() != zone_) act([this] { app.mainFrame().SwitchZone(); });
  app.m_mainStorage.orders.SetGroupingEnabled(dice_.chance(50));
  OrderDesk& desk = market.market.orders;
  desk.stepMs = 0;
  desk.mostLots = 8;  // so that some are split
  for (int i = dice_.chance(60) ? 12 : 40; i > 0; --i) desk.placeInParts(order());
  pass(10);
  const Account* account = market.market.accounts.find(kDemoAccount, zone_.isGlobal() ? u"MG"_s : u"M"_s);
  app.m_mainStorage.Ask(BuildOrdersListByAccountId(account->id, account->type, zone_));
  pass(5000);
  market.tellOf({account}, [this] { return std::chrono::milliseconds(line_ / 2 + dice_.below(60)); });
  CWindowPool& books = *zone_.pick(&app.m_orderBooksHK, &app.m_orderBooksGlobal);
  if (!books.GetActiveWindow())
    books.CreateSlotSet(2, zone_.pick(WindowKind::OrderBookHKG, WindowKind::OrderBookGlobalView));
  for (int i = dice_.chance(25) ? 2 : 1; i > 0; --i) {
    CChildFrame* frame = nullptr;
    act([&] {
      frame = books.OpenWindow();
      frame->setPlace({0, 400 * int(books_.size()), 1270, 400});
    });
    books_.push_back(dynamic_cast<OrderBookView*>(frame->GetActiveView()));
    look(*books_.back());
    auto* tabs = book_->findChild<CEnTabCtrl*>();
    if (dice_.chance(60)) clickAt(tabs->mapToGlobal(tabs->tabRect(1).center()));
    const int sortId = dice_.oneOf(std::array{OrderColumn::OrderNo, OrderColumn::Price, OrderColumn::LeaveQuantity});
    act([this, sortId] { grid_->sortBy(sortId, Qt::DescendingOrder); });
  }
}

void BookUser::look(OrderBookView& book) {
  book_ = &book;
  grid_ = orders_ = book.findChild<CGridOrderBook*>();
}

void BookUser::somethingHappens() {
  OrderDesk& desk = market.market.orders;
  std::vector<Order*> working;
  for (Order& one : desk.all())
    if (one.isInMarket() && !one.pending) working.push_back(&one);
  const int kind = dice_.below(8);
  if (kind == 0 || working.size() < 6) return note(u"    new "_s + desk.placeInParts(order()).number);
  Order& one = *working[size_t(dice_.below(int(working.size())))];
  if (kind < 5) {
    const bool isWhole = kind < 4;
    note((isWhole ? u"    filled "_s : u"    partly filled "_s) + one.number);
    desk.fill(one, isWhole ? one.left() : std::min<double>(one.instrument->lotSize, one.left()), one.price);
  } else if (kind < 7) {
    note(u"    cancelled elsewhere "_s + one.number);
    desk.cancel(one);
  } else {
    const Price price = moved(one, one.price, dice_.below(9) - 4);
    note(u"    changed elsewhere %1 to %2"_s.arg(one.number).arg(toDouble(price)));
    desk.change(one, {.quantity = one.quantity, .price = price});
  }
}
