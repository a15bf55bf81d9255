#include "gallery/BusyDay.h"

#include "core/CRegistry.h"
#include "core/Crypto.h"
#include "gallery/Pictures.h"
#include "gallery/Scenes.h"
#include "gallery/Visitor.h"
#include "orders/book/COrderBookHKG.h"
#include "practice/MarketThread.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/WindowKind.h"
#include "support/MarketOrders.h"
#include "support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

void hold(Order& order) { order.set(Order::HeldMark, 'H'); }
void waitForFall(Order& order) {
  order.set(Order::TriggerCondition, '2');
  order.triggerPrice = order.instrument->ticks->down(order.price, 6);
}
void stopLoss(Order& order) {
  order.set(Order::OneCancelsOther, 'S');
  order.otherPrice = order.otherTrigger = order.instrument->ticks->down(order.instrument->quote.bid, 20);
}
void automate(Order& order) {
  order.set(Order::Auto);
  order.set(Order::AutoKind, 'P');
  order.buySteps = 3;
  order.mostLoops = 1;
}
void stopAtMarket(Order& order) {
  order.type = u"SMO"_s;
  order.set(Order::TriggerCondition, '2');
  order.triggerPrice = std::exchange(order.price, 0);
}
void byAmount(Order& order) {
  order.set(Order::Fractional);
  order.cashAmount = 100;
}
void split(Order& order) { order.flags[23] = u'Y'; }

enum Fate { Queues, Fills, FillsPartly, IsCancelled, IsRejected };

constexpr struct {
  char side;
  const char* symbol;
  double quantity, price;
  Fate fate = Queues;
  void (*prepare)(Order&) = nullptr;
  const char* name = "";
} kOrders[] = {
    {'B', "02007", 10000, 4.11, IsCancelled},
    {'B', "03690", 700, 117.9, Fills},
    {'S', "03690", 700, 118.8, Queues, automate, "automatic"},
    {'B', "00728", 1000, 40.8, Queues, split, "split"},
    {'S', "00941", 2500, 71.85, Fills},
    {'B', "02018", 3000, 22.2},
    {'B', "01810", 12000, 16.9, IsRejected},
    {'S', "00914", 6000, 18.6, IsCancelled},
    {'S', "00941", 2000, 73, Queues, stopLoss, "two-legs"},
    {'S', "02331", 16000, 7.9, FillsPartly},
    {'B', "00386", 50000, 4.7, Fills},
    {'B', "02007", 30000, 4.1, Queues, waitForFall, "trigger"},
    {'S', "01186", 400, 1070, Queues, nullptr, "sell"},
    {'B', "08102", 400000, 0.25, IsRejected},
    {'B', "03968", 5000, 32.9, Queues, hold},
    {'S', "00728", 1500, 41.4, Fills, nullptr, "filled"},
    {'B', "02331", 20000, 7.8},
    {'S', "00914", 10000, 18.52},
    {'B', "00941", 3000, 71.5, FillsPartly, nullptr, "partly"},
    {'B', "00728", 2000, 41.1, Queues, nullptr, "buy"},
    {'B', "QUIL", 15, 410.5, Fills},
    {'S', "PBBL", 500, 4.2, IsCancelled},
    {'B', "ALPN", 2.57069, 38.9, Fills, byAmount},
    {'S', "GRNG", 20, 320, Queues, stopAtMarket},
    {'B', "OAKT", 400, 245, IsRejected},
    {'S', "ACRN", 50, 220, Queues, stopLoss, "us-two-legs"},
    {'S', "NRTH", 10, 599, Fills},
    {'B', "LANT", 25, 180, Queues, hold},
    {'B', "RVLT", 12000, 0.8375, FillsPartly, nullptr, "us-partly"},
};

void meetFate(OrderDesk& desk, Order& order, Fate fate) {
  if (fate == Fills) desk.fill(order, order.quantity, order.price);
  if (fate == FillsPartly) desk.fill(order, 2 * order.instrument->lotSize, order.price);
  if (fate == IsCancelled) desk.cancel(order);
  if (fate == IsRejected) desk.reject(order, "EXCEEDPB", u"Exceed Buy Power"_s);
}

void awaitOrder(MarketThread& market, const QString& number) {
  const auto isSettled = [&](PracticeMarket& m) {
    const Order& there = *m.orders.find(number);
    const COrders* here = theApp().m_mainStorage.orders.GetOrder(number);
    return there.status != OrderStatus::New && !there.pending && here && here->VersionNo == there.version;
  };
  if (!waitFor([&] { return market.run(isSettled); })) qFatal("Order %s has not arrived", qPrintable(number));
}

void chooseDialogSize(int level) {
  const QString size = QString::number(level), ofAccount = EncryptLocalText(kDemoAccount) + u"-Grid Size"_s;
  for (const Zone zone : Zone::both())
    CRegistry::profile(zone.profileKey("Order Modify")).GetEntry(ofAccount).SetString(size);
  for (const QString& entry : {u"Order Modify Group-ZoneA"_s, u"Modify Auto Algo-ZoneA"_s})
    CRegistry::profile(ofAccount).GetEntry(entry).SetString(size);
}

}  // namespace

BusyDay::BusyDay(MarketThread& market) {
  market.run([](PracticeMarket& m) { m.orders.stepMs = 5; });
  for (const auto& row : kOrders) {
    const QString number = market.run([&](PracticeMarket& m) {
      const bool isAmerican = QChar(*row.symbol).isLetter();
      Order order = (isAmerican ? demoUsOrder : demoOrder)(m, row.side, row.symbol, row.quantity, row.price);
      if (row.prepare) row.prepare(order);
      return m.orders.place(std::move(order)).number;
    });
    awaitOrder(market, number);
    market.run([&](PracticeMarket& m) { meetFate(m.orders, *m.orders.find(number), row.fate); });
    awaitOrder(market, number);
    numbers_[QLatin1String(row.name)] = number;
  }
}

COrders& BusyDay::order(const char* name) const {
  return *theApp().m_mainStorage.orders.GetOrder(numbers_[QLatin1String(name)]);
}

void BusyDay::showBook(Pictures& pictures) const {
  for (const auto& [kind, name] : {std::pair(WindowKind::OrderBookHKG, u"order-book"_s),
                                   {WindowKind::OrderBookGlobalView, u"order-global-book"_s},
                                   {WindowKind::OrderBookAlert, u"order-alerts"_s}}) {
    const QLatin1String key(WindowCatalogue::row(kind).positionKey);
    for (const int zoom : {0, 1, 2}) {
      theApp().m_mainStorage.accounts.SetSetting(u"HV_POS_%1_1"_s.arg(key), u"0,0,530,1436;%1;S"_s.arg(zoom));
      theApp().m_mainStorage.accounts.SetSetting(u"HV_COL_"_s + key, {});
      CChildFrame* frame = theApp().m_windows.open(kind, {.instance = 1});
      frame->findChild<CGridOrderBook*>()->choose(kind == WindowKind::OrderBookAlert ? 0 : 2);
      letTimePass(100);  // a long row of actions is shortened once it has its place
      pictures.take(*frame, name, zoom);
      frame->closeFrame();
    }
  }
}

void BusyDay::showDialogs(const Pictures& pictures, Visitor& visitor) const {
  const auto visit = [&](const std::vector<Scene>& scenes, const QString& size) {
    for (const Scene& scene : scenes) {
      if (!pictures.isWanted(scene.name)) continue;
      visitor.setName(QLatin1String(scene.name) + size);
      scene.show();
    }
  };
  for (const int zoom : {2, 0}) {
    chooseDialogSize(zoom);
    visit({{"order-modify", [&] { changeOrder(order("partly"), {}); }},
           {"order-modify-trigger", [&] { changeOrder(order("trigger"), {.what = OrderChange::Quantity}); }},
           {"order-modify-oco", [&] { changeOrder(order("two-legs"), {}); }},
           {"order-cancel", [&] { changeOrder(order("sell"), {.what = OrderChange::Cancel}); }},
           {"order-modify-group", [&] { changeOrder(order("split"), {}); }},
           {"order-auto-algo", [&] { changeAutoAlgo(order("automatic")); }},
           {"order-averages", [=] { showAverageFills(Zone::HongKong, zoom); }},
           {"order-global-modify", [&] { changeOrder(order("us-partly"), {}); }},
           {"order-global-modify-oco", [&] { changeOrder(order("us-two-legs"), {}); }},
           {"order-global-cancel", [&] { changeOrder(order("us-partly"), {.what = OrderChange::Cancel}); }},
           {"order-global-averages", [=] { showAverageFills(Zone::Global, zoom); }}},
          zoom ? u"-large"_s : QString());
  }
  OrderStatusFilter statuses{true, false, true};
  visit({{"order-too-late", [&] { changeOrder(order("filled"), {}); }},
         {"order-algo", [&] { changeAlgo(order("buy")); }},
         {"order-statuses", [&] { chooseStatusFilter(statuses); }}},
        {});
}
