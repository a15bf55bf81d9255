#include "orders/book/COrderBookHKG.h"

#include <QHBoxLayout>
#include <QScopedValueRollback>

#include "controls/button/ImageButtons.h"
#include "controls/grid/orders/OrderTraits.h"
#include "core/AppMessages.h"
#include "model/records/RecordText.h"
#include "orders/book/COrderBookAlert.h"
#include "orders/book/FillSummary.h"
#include "orders/book/OrderAttention.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/CurrentOptions.h"
#include "shell/views/CChildFrame.h"

using namespace std::chrono_literals;

namespace {

constexpr Zone kZone = Zone::HongKong;
constexpr char kStatusFilter[] = "HV_ORDER_BOOK_STAUTS_FILTER";  // so it stands among everybody's settings
constexpr int kOpenAlertList = 4;                                // a kind of WM_APP_REFRESH

// All books would list the same orders.
bool isAlertListOpen = false;

const CAccount* accountOf(const CAccountType* type) {
  return type ? theApp().m_mainStorage.accounts.GetAccount(type->AccountID) : nullptr;
}

bool mayUseAlgo(const CAccount* account) { return account && account->MayUseAlgo(); }

bool mayTreatAsOne(const CAccount* account, bool (CSystemStorage::*isOn)(bool, int) const) {
  return (theApp().m_mainStorage.system.*isOn)(account && account->IsAccountNature4, theApp().m_nUserLevel);
}

std::chrono::milliseconds lockPeriod() {
  if (theApp().m_bFastActionGuard) return 0ms;
  return theApp().m_nUserLevel == 2 ? 100ms : 1000ms;
}

std::vector<OrderBookCore::Tab> tabs() {
  std::vector<OrderBookCore::Tab> tabs = {
      {OrderBookCore::WholeTab, Text::WholeTab}, {COrders::QueueTab, Text::QueueTab},
      {COrders::ExecutedTab, Text::ExecutedTab}, {COrders::HiddenTab, Text::HiddenTab},
      {COrders::CustomTab, Text::CustomTab},     {COrders::AlertTab, Text::AlertTab}};
  if (currentOptions().combineLargeOrder && theApp().m_nUserLevel == 2)
    tabs.push_back({COrders::MemberTab, Text::GroupMemberTab});
  return tabs;
}

OrderStatusFilter savedStatuses() {
  OrderStatusFilter statuses{};
  if (const CAccountSettings* setting = theApp().m_mainStorage.accounts.GetSetting(kStatusFilter))
    for (size_t i = 0; i < statuses.size(); ++i) statuses[i] = flagAt(setting->SettingValue, qsizetype(i));
  return statuses;
}

// No push tells what the user has noted.
void rebuildBooks() {
  for (const CChildFrame* frame : theApp().m_orderBooksHK.frames())
    if (auto* book = dynamic_cast<OrderBookCore*>(frame->GetActiveView())) book->RebuildList();
}

}  // namespace

COrderBookHKG::COrderBookHKG()
    : OrderBookCore(kZone, tabs()),
      account_(theApp().m_mainStorage.accounts.GetTradingAccountType(kZone)),
      userLevel_(theApp().m_nUserLevel),
      changesWholes_(mayTreatAsOne(accountOf(account_), &CSystemStorage::CheckHvFlags)),
      endsWholes_(mayTreatAsOne(accountOf(account_), &CSystemStorage::CheckHvFlags2)),
      fillSummary_(new FillSummary(kZone, texts)),
      toggle_(new CButtonToolTip(look::Icon::More)),
      lock_(lockPeriod(), [this](bool locked) { grid_->setActionsLocked(locked); }) {
  statuses_ = savedStatuses();
  offersDetail = theApp().m_windows.isProvided(WindowKind::OrderDetailView);
  const QString version = userLevel_ == 0 ? QStringLiteral(" V2") : QString();
  if (account_) oldColumnSection = account_->AccountID + QStringLiteral("-Order Book") + version;

  setSummary(fillSummary_);
  strip_->addWidget(toggle_);
  fillSummary_->setVisible(userLevel_ == 2 && !currentOptions().ordBookHideFillSummary);
  texts.add([this] { showButtons(buttonsShown_); });
  connect(toggle_, &QPushButton::clicked, this, &COrderBookHKG::OnToggleButtons);
  SetUpActions();
  SetUpColumns();
}

void COrderBookHKG::SetUpActions() {
  addActions({
      {"REFRESH", Text::RefreshButton, 540, [this] { requestOrders(); }},
      {"DETAIL", kDetail, 542, [this] { OnDetails(); }},
      {"RELEASE", kRelease, 547, [this] { OnRelease(); }},
      {"CANCEL", kCancel, 541, [this] { OnCancel(); }},
      {"MODIFYPRICE", kModify, 543, [this] { ModifyOrder(OrderChange::Price); }},
      {"", Text::AlgoModifyButton, 699, [this] { OnAlgo(); }},
      {"HIDDEN", kHidden, 546, [this] { OnHidden(); }},
      {"AVERAGE", kAverage, 544, [this] { OnAverage(); }},
      {"NOTED", kNoted, 549, [this] { OnNoted(); }},
      {"", Text::FilterButton, 711, [this] { OnFilter(); }},
      {"", Text::ModifyParmButton, 718, [this] { OnModifyAlgo(); }},
      {"MODIFYQTY", 0, 0, [this] { ModifyOrder(OrderChange::Quantity); }},
      {"COPYORDER", 0, 0, [this] { CopyOrder(GetSelectedOrder()); }},
      {"MODIFYINCSPD", 0, 0, [this] { ModifyBySpread(true); }},
      {"MODIFYDECSPD", 0, 0, [this] { ModifyBySpread(false); }},
      {"MODIFYINCLOT", 0, 0, [this] { IncreaseLot(); }},
      {"MODIFYDECLOT", 0, 0, [this] { DecreaseLot(); }},
      {"MODBESTBID", 0, 0, [this] { modifyToBest(true); }},
      {"MODBESTASK", 0, 0, [this] { modifyToBest(false); }},
      {"CHANGETAB", 0, 0, [this] { showNextTab(); }},
  });
  button(Text::AlgoModifyButton).setVisible(mayUseAlgo(accountOf(account_)));
}

void COrderBookHKG::SetUpColumns() {
  using namespace OrderColumn;
  auto columns = orderColumns(
      {Copy,     Status,       Side,          Symbol,           SymbolName,   PriceDown,    Price,     PriceUp,
       Quantity, Cancel,       FillQuantity,  LeaveQuantity,    OrderType,    FillPrice,    NetAmount, OrderNo,
       Currency, TriggerPrice, TriggerTarget, TriggerCondition, TimeInForce,  RejectReason, Broker,    Channel,
       Exchange, OrderDate,    InputTime,     ExpiryDate,       LastFillTime, GreyMarket},
      userLevel_);
  if (userLevel_ == 2) {  // a professional finds the selected order by these
    for (auto& column : columns) {
      if (column.id == Side) column.trait = CGridColumnTraitOrderSide{.keepsColours = true};
      if (column.id == Symbol) column.trait = CGridColumnOrderSymbolTrail{};
      if (column.id == OrderNo) column.trait = CGridColumnOrderOrderNoTrail{};
    }
  }
  grid_->setColumns(std::move(columns));
}

void COrderBookHKG::ApplyZoom() {
  OrderBookCore::ApplyZoom();
  fillSummary_->SetZoomType(zoomType());
}

QString COrderBookHKG::GetCellText(const COrders& order, int position) const {
  if (GetColumnAt(position) != OrderColumn::RejectReason || order.RejectReason.isEmpty())
    return OrderBookCore::GetCellText(order, position);
  return theApp().m_mainStorage.system.FormatErrorText(order.RejectReason, theApp().GetLanguage());
}

void COrderBookHKG::OnGridClick(COrders& order, int column) {
  switch (column) {
    case OrderColumn::Copy:
      return CopyOrder(&order);
    case OrderColumn::Cancel:
      return CancelOneOrder(order);
    case OrderColumn::PriceUp:
    case OrderColumn::PriceDown:
      return StepOrderPriceWithSymbol(order, symbolOf(order), column == OrderColumn::PriceUp);
  }
}

void COrderBookHKG::UpdateActionButtons() {
  OrderBookCore::UpdateActionButtons();
  const COrders* order = GetSelectedOrder();
  const bool isEarlyTab = shownTab() == WholeTab || shownTab() == COrders::QueueTab;
  button(Text::AlgoModifyButton).setEnabled(order && order->CanAddAlgo);
  button(Text::ModifyParmButton).setVisible(order && order->CanModifyAutoAlgo && isEarlyTab);
  button(Text::FilterButton).setVisible(shownTab() == COrders::CustomTab);
}

void COrderBookHKG::listChanged() {
  if (!fillSummary_->isHidden()) fillSummary_->FillFillSummary();
  if (currentOptions().popAlertOrder && userLevel_ == 2 && attentionCount_ > 0 && !isAlertListOpen)
    platform::post(targetId(), WM_APP_REFRESH, kOpenAlertList);
}

qintptr COrderBookHKG::onMessage(platform::Message& message) {
  if (message.id == WM_APP_API_DISCONNECTED) onLinkLost();
  if (message.id == WM_APP_REFRESH && message.wParam == kOpenAlertList) OpenAlertList();
  return OrderBookCore::onMessage(message);
}

void COrderBookHKG::OnFilter() {
  if (chooseStatusFilter(statuses_)) RebuildList();
}

void COrderBookHKG::OnNoted() {
  COrders* order = GetSelectedOrder();
  if (shownTab() == COrders::AlertTab && order && noteOrder(*order)) rebuildBooks();
}

void COrderBookHKG::OpenAlertList() {
  if (attentionCount_ < 1 || isAlertListOpen) return;
  const QScopedValueRollback open(isAlertListOpen, true);
  // The user who has closed it is left alone until the next change of an order.
  if (COrderBookAlert(account_, zoomType()).exec() == QDialog::Accepted) platform::post(targetId(), WM_APP_REFRESH, 1);
  rebuildBooks();
}

void COrderBookHKG::OnToggleButtons() { showButtons(!buttonsShown_); }

void COrderBookHKG::showButtons(bool shown) {
  buttonsShown_ = shown;
  actionBar_->setVisible(shown);
  toggle_->SetToolTipText(labelText(theApp().GetText(shown ? Text::HideButtonsButton : Text::ShowButtonsButton)));
}

QStringList COrderBookHKG::GetLayoutFields() const {
  return {buttonsShown_ ? QStringLiteral("S") : QStringLiteral("H")};
}

void COrderBookHKG::RestoreLayoutFields(const QStringList& fields) {
  if (const QString state = fields.value(0); state == u"S" || state == u"H") showButtons(state == u"S");
}
