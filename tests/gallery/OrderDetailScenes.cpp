// The order detail window with something on each of its pages, and the windows of AI orders.
#include "controls/tab/CTabWnd.h"
#include "gallery/Pictures.h"
#include "gallery/Scenes.h"
#include "orders/detail/COrderDetailFrm.h"
#include "practice/MarketThread.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/WindowKind.h"
#include "support/MarketOrders.h"
#include "support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

void letAnswersCome() { letTimePass(300); }

// A good-till order that was triggered, changed, filled at two prices, and more.
const COrders& eventfulOrder(MarketThread& market, bool isGlobal) {
  const QString number = market.run([=](PracticeMarket& m) {
    Order order = demoOrder(m, isGlobal ? 'S' : 'B', "00728", 6000, 40.8);
    order.timeInForce = u"GT"_s;
    order.expiry = u"20270129000000"_s;
    if (isGlobal) {
      order.account = m.accounts.find(kDemoAccount, u"MG"_s);
      order.instrument = m.instruments.find(u"USEX"_s, u"ACRN"_s);
      order.quantity = 60;
      order.price = toPrice(230.0);
    } else {
      order.set(Order::TriggerCondition, '2');
      order.set(Order::TriggerSession, '1');
      order.triggerSymbol = u"00941"_s;
      order.triggerPrice = toPrice(80.0);
      order.set(Order::Auto);
      order.buySteps = 3;
      order.mostLoops = 1;
    }
    return m.orders.place(std::move(order)).number;
  });
  const auto then = [&](const std::function<void(OrderDesk&, Order&)>& act) {
    const auto isAtRest = [&](PracticeMarket& m) {
      m.orders.onTrade(*m.instruments.find(u"HKG"_s, u"00941"_s));
      return m.orders.find(number)->isInMarket() && !m.orders.find(number)->pending;
    };
    if (!waitFor([&] { return market.run(isAtRest); })) qFatal("The order has not reached the market");
    market.run([&](PracticeMarket& m) { act(m.orders, *m.orders.find(number)); });
  };
  for (int i = 0; i < 2; ++i)
    then([](OrderDesk& desk, Order& order) {
      desk.change(order, {order.quantity, order.instrument->ticks->down(order.price, 1)});
    });
  then([=](OrderDesk& desk, Order& order) {
    for (const int ticks : {0, 1, 0})
      desk.fill(order, order.quantity / 6, order.instrument->ticks->down(order.price, ticks));
    if (isGlobal) return;
    order.autoChanges.push_back({{.buySteps = 2, .mostLoops = 1}, order.autoTerms(), order.madeAt});
    desk.addCondition(
        order, {.terms = {{"StatusFlag", "YNNNNN"}, {"BestBid", "45"}, {"Comparator1", "1"}, {"ActPx1", "45.05"}}});
  });
  letAnswersCome();
  const COrders* order = theApp().m_mainStorage.orders.GetOrder(number);
  if (!order) qFatal("The order has not reached the program");
  return *order;
}

void showDetailPages(const Stage& stage, bool isGlobal) {
  const COrders& order = eventfulOrder(stage.market, isGlobal);
  for (const int zoom : {0, 2}) {
    isGlobal ? theApp().OpenOrderDetailGlobal(zoom, order) : theApp().OpenOrderDetail(zoom, order);
    auto& frame = dynamic_cast<COrderDetailFrm&>(
        *theApp().m_windows.find(isGlobal ? WindowKind::OrderDetailGlobalView : WindowKind::OrderDetailView));
    for (int tab = 0; tab < int(frame.GetPages().size()); ++tab) {
      frame.tabs().SetActiveTab(tab);
      letAnswersCome();
      stage.pictures.take(frame, u"order-detail%1-%2"_s.arg(isGlobal ? u"-global" : u"").arg(tab + 1), zoom);
    }
    frame.closeFrame();
  }
}

const AIOrderRecord& someAIOrders(MarketThread& market) {
  constexpr struct {
    const char *status, *symbol, *bid, *ask, *actionSymbol, *side, *price, *quantity;
  } kAIOrders[] = {{"4", "02007", "4.11", "4.12", "02007", "B", "4.12", "20000"},
                   {"3", "00941", "71.5", "71.55", "00941", "S", "71.5", "2500"},
                   {"2", "01186", "1060", "1061", "01186", "S", "1060", "400"},
                   {"0", "00914", "18.3", "18.32", "02331", "B", "7.83", "16000"},
                   {"1", "00941", "60", "60.05", "00728", "B", "41.2", "2000"}};
  market.run([&](PracticeMarket& m) {
    if (!m.aiOrders.all().empty()) return;
    for (const auto& one : kAIOrders)
      m.aiOrders.add({{"AccountID", kDemoAccount},
                      {"AccountType", "M"},
                      {"Status", one.status},
                      {"Exchange", "HKG"},
                      {"Symbol", one.symbol},
                      {"BidPx", one.bid},
                      {"AskPx", one.ask},
                      {"ConditionControl", "NYYNN"},
                      {"BidFilledQty", "150000"},
                      {"BidQueueRatio", "2.5"},
                      {"ActionExchange", "HKG"},
                      {"ActionSymbol", one.actionSymbol},
                      {"ActionSide", one.side},
                      {"ActionPx", one.price},
                      {"ActionQty", one.quantity},
                      {"ActionOrdType", "EL"},
                      {"RunNow", "Y"}});
  });
  const auto last = [&] { return theApp().m_mainStorage.orders.GetAIOrder(int(std::size(kAIOrders))); };
  if (!waitFor(last)) qFatal("The AI orders have not reached the program");
  return *last();
}

void showAIWindows(const Stage& stage) {
  CHalvexClientApp& app = theApp();
  const AIOrderRecord& order = someAIOrders(stage.market);
  const auto take = [&](CChildFrame& frame, const QString& name, int zoom) {
    frame.GetActiveView()->SetZoomType(zoom);
    frame.GetActiveView()->ApplyZoom();
    frame.fitContent();
    letAnswersCome();
    stage.pictures.take(frame, name, zoom);
    frame.closeFrame();
  };
  for (const int zoom : {0, 2}) {
    take(*app.m_windows.openOrRaise(WindowKind::AIOrdersController), u"ai-order-book"_s, zoom);
    app.OpenAIOrderDetail(order, zoom);
    take(*app.m_windows.find(WindowKind::AIOrdersDetailView), u"ai-order-detail"_s, zoom);
    app.OpenAIOrderInput(order);
    take(*app.m_aiOrderInputs.target(), u"ai-order-form"_s, zoom);
  }
}

}  // namespace

std::vector<Scene> orderDetailScenes(const Stage& stage) {
  return {{"order-detail", [=] { showDetailPages(stage, false); }},
          {"order-detail-global", [=] { showDetailPages(stage, true); }},
          {"ai-order", [=] { showAIWindows(stage); }}};
}
