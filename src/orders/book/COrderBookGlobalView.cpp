#include "orders/book/COrderBookGlobalView.h"

#include "orders/book/OrderAttention.h"
#include "orders/book/OrderColumns.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/MenuTree.h"
#include "shell/requests/RequestWatch.h"

COrderBookGlobalView::COrderBookGlobalView()
    : OrderBookView({.zone = Zone::Global,
                     .tabs = {{BookTab::Whole, Text::WholeTab},
                              {COrders::QueueTab, Text::QueueTab},
                              {COrders::ExecutedTab, Text::ExecutedTab},
                              {COrders::HiddenTab, Text::HiddenTab},
                              {COrders::AlertTab, Text::AlertTab}},
                     .stepLock = std::chrono::seconds(1)}) {
  if (account_) oldColumnSection = account_->AccountID + QStringLiteral("-Order Book Global");
  std::vector<Action> actions = commonActions();
  actions.push_back({"MODIFYINCLOT", 0, {}, [] {}});  // a global order can't be increased: the key does nothing
  addActions(std::move(actions));
  SetUpColumns();
}

void COrderBookGlobalView::SetUpColumns() {
  using namespace OrderColumn;
  std::vector<int> ids = {Copy,      Status,    Side,      Symbol,     SymbolName,   PriceDown,     Price,
                          PriceUp,   Quantity,  Cancel,    CashAmount, FillQuantity, LeaveQuantity, OrderType,
                          FillPrice, NetAmount, OrderNo,   Currency,   TriggerPrice, TimeInForce,   RejectReason,
                          Channel,   Exchange,  OrderDate, InputTime,  ExpiryDate};
  if (userLevel_ == 0) std::erase_if(ids, [](int id) { return id == PriceDown || id == PriceUp || id == Cancel; });
  if (!AreFractionalSharesOffered()) std::erase(ids, CashAmount);
  auto columns = orderColumns(ids);
  const auto column = [&](int id) { return std::ranges::find(columns, id, &ColumnSpec<COrders>::id); };
  column(TriggerPrice)->title = Text::StopPrice;
  column(SymbolName)->width = 156;  // an option's name ends with its strike
  grid_->setColumns(std::move(columns));
}

void COrderBookGlobalView::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"ORDERS_HELD_TO_NEW_SINGLE" && reply.element.attr("SettleNeg") == u"Y")
    theApp().mainFrame().requestWatch().tellMoneyIsDue(reply);
}

void COrderBookGlobalView::hide(const std::vector<COrders*>& orders, bool hidden) {
  if (shownTab() == COrders::AlertTab)
    for (COrders* order : orders) noteOrder(*order);
  sendHide(orders, hidden);
}
