#include "orders/book/COrderBookAlert.h"

#include <QVBoxLayout>

#include "controls/button/ImageButtons.h"
#include "look/Look.h"
#include "orders/book/OrderAttention.h"
#include "orders/book/OrderColumns.h"
#include "orders/book/OrderListKeys.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/KeyboardStays.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/FormZoom.h"
#include "shell/windows/WindowKind.h"

namespace {

constexpr Zone kAlertZone = Zone::HongKong;

std::vector<COrders*> waitingOrders() {
  std::vector<COrders*> orders = theModel().orders.GetZoneOrders(kAlertZone);
  std::erase_if(orders, [](const COrders* order) {
    return !order->isLinked() || !order->NeedsAttention || order->AttentionNoted;
  });
  return orders;
}

}  // namespace

COrderBookAlert::COrderBookAlert()
    : list_(new CGridOrderBook(*this)),
      hidden_(new COrderBookButton(look::Icon::Hide)),
      noted_(new COrderBookButton(look::Icon::Noted)) {
  offersMenu = false;
  captionButtons = {.zoom = true};
  captionIcon = look::Icon::Warning;
  grid = list_;
  list_->saveColumnsFromZero();

  auto* column = new QVBoxLayout(this);
  column->setContentsMargins(8, 8, 8, 8);
  auto* actions = new QHBoxLayout;
  actions->setSpacing(4);
  for (COrderBookButton* button : {hidden_, noted_}) {
    button->setFixedHeight(look::kDialogField);
    actions->addWidget(button);
  }
  connect(hidden_, &QPushButton::clicked, this, &COrderBookAlert::OnHidden);
  connect(noted_, &QPushButton::clicked, this, &COrderBookAlert::OnNoted);
  actions->addStretch(1);
  column->addLayout(actions);
  column->addWidget(list_, 1);
  setFocusProxy(list_);  // not the first button: Space would hide an order
  texts.title(this, Text::RejectedOrdersTitle);
}

// Wide enough for the column with the reasons.
QSize COrderBookAlert::sizeHint() const { return {zoomedWidth(900, zoomType()), zoomedHeight(220, zoomType())}; }

void NewRefusals::show() {
  const std::vector<COrders*> waiting = waitingOrders();
  const auto isShown = [this](COrders* order) { return std::ranges::count(shown_, order) > 0; };
  const bool hasNew = !std::ranges::all_of(waiting, isShown);
  shown_ = waiting;
  const platform::Turn byItself(platform::Turn::Others);
  const platform::KeyboardStays stays;
  if (hasNew) theApp().m_windows.openOrRaise(WindowKind::OrderBookAlert);
}

void COrderBookAlert::OnInitialUpdate() {
  AttachProcessor(false);
  if (const CAccountType* account = theModel().accounts.GetTradingAccountType(kAlertZone))
    oldColumnSection = account->AccountID + QStringLiteral("-Order Book Alert");
  SetTexts();
  SetUpColumns();
  RefreshList();
  list_->chooseFirstIfNone();
}

void COrderBookAlert::OnLanguageChanged() {
  CProcessorView::OnLanguageChanged();
  SetTexts();
  list_->retranslate();
}

void COrderBookAlert::OnModelChanged(const ModelChanges& changes) {
  if (changes.orderLists || !changes.orders.empty()) RefreshList();
}

void COrderBookAlert::SetTexts() {
  hidden_->setText(actionCaption(Text::HiddenButton, "HIDDEN", kAlertZone));
  noted_->setText(actionCaption(Text::NotedButton, "NOTED", kAlertZone));
}

void COrderBookAlert::SetUpColumns() {
  using namespace OrderColumn;
  list_->setColumns(orderColumns(
      {Status,           Side,        Symbol,    SymbolName, Price,    Quantity,  FillQuantity, LeaveQuantity,
       RejectReason,     OrderType,   FillPrice, NetAmount,  OrderNo,  Currency,  TriggerPrice, TriggerTarget,
       TriggerCondition, TimeInForce, Broker,    Channel,    Exchange, OrderDate, InputTime,    ExpiryDate},
      theApp().m_nUserLevel));
}

void COrderBookAlert::RefreshList() {
  list_->setRecords(waitingOrders());
  if (list_->isEmpty()) GetParentFrame()->postClose();
}

void COrderBookAlert::OnNoted() {
  if (COrders* order = list_->selectedRecord()) {
    list_->doNotHold(*order);
    noteOrder(*order);
  }
  list_->chooseFirstIfNone();
}

void COrderBookAlert::OnHidden() {
  for (const COrders* order : list_->selectedRecords()) list_->doNotHold(*order);
  hideOrders(list_->selectedRecords(), true);
  list_->chooseFirstIfNone();
}

bool COrderBookAlert::wantsKey(const QKeyEvent& key) const { return !orderListAction(key, kAlertZone).isEmpty(); }

bool COrderBookAlert::takeKey(const QKeyEvent& key) {
  const QString word = orderListAction(key, kAlertZone);
  const int code = platform::keyCode(key);
  const bool ends = code == platform::keys::Enter || code == platform::keys::Escape;
  if (word != u"NOTED" && word != u"HIDDEN" && !ends) return false;
  if (word == u"NOTED")
    OnNoted();
  else if (word == u"HIDDEN")
    OnHidden();
  else
    GetParentFrame()->postClose();
  return true;
}

QString COrderBookAlert::GetCellText(const COrders& order, int position) const {
  const int column = GetColumnAt(position);
  // True when the order stands in this list because a change to it was refused, and not the order itself.
  const bool isChangeAlone = orderStatusFamily(order.Status) != OrderStatusFamily::Rejected;
  if (column == OrderColumn::RejectReason && order.RejectReason.isEmpty() && isChangeAlone)
    return textOf(Text::ChangeRefused);
  return orderText(column, order);
}
