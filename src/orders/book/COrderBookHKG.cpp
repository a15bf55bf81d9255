#include "orders/book/COrderBookHKG.h"

#include "controls/button/ImageButtons.h"
#include "controls/grid/orders/OrderTraits.h"
#include "core/AppMessages.h"
#include "model/options/CurrentOptions.h"
#include "model/records/RecordText.h"
#include "orders/book/COrderBookAlert.h"
#include "orders/book/FillSummary.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

using namespace std::chrono_literals;

namespace {

constexpr char kStatusFilter[] = "HV_ORDER_BOOK_STAUTS_FILTER";  // saved settings have this spelling
constexpr int kOpenAlertList = 4;                                // a wParam of WM_APP_REFRESH

const CAccount* accountOf(const CAccountType* type) {
  return type ? theModel().accounts.GetAccount(type->AccountID) : nullptr;
}

bool mayUseAlgo(const CAccount* account) { return account && account->MayUseAlgo(); }

std::chrono::milliseconds lockPeriod() {
  if (theApp().m_bFastActionGuard) return 0ms;
  return theApp().m_nUserLevel == 2 ? 100ms : 1000ms;
}

std::vector<BookTab> hongKongTabs() {
  std::vector<BookTab> tabs = {{BookTab::Whole, Text::WholeTab},          {COrders::QueueTab, Text::QueueTab},
                               {COrders::ExecutedTab, Text::ExecutedTab}, {COrders::HiddenTab, Text::HiddenTab},
                               {COrders::CustomTab, Text::CustomTab},     {COrders::AlertTab, Text::AlertTab}};
  if (theModel().orders.GroupingEnabled() && theApp().m_nUserLevel == 2)
    tabs.push_back({COrders::MemberTab, Text::GroupMemberTab});
  return tabs;
}

BookDescription hongKongBook() {
  return {.zone = Zone::HongKong, .tabs = hongKongTabs(), .stepLock = lockPeriod(), .locksLotSteps = true};
}

OrderStatusFilter savedStatuses() {
  OrderStatusFilter statuses{};
  if (const CAccountSettings* setting = theModel().accounts.GetSetting(kStatusFilter))
    for (size_t i = 0; i < statuses.size(); ++i) statuses[i] = flagAt(setting->SettingValue, qsizetype(i));
  return statuses;
}

}  // namespace

COrderBookHKG::COrderBookHKG()
    : OrderBookView(hongKongBook()),
      fillSummary_(new FillSummary(book_.zone, texts)),
      toggle_(new CButtonToolTip(look::Icon::More)) {
  statuses_ = savedStatuses();
  const QString version = userLevel_ == 0 ? QStringLiteral(" V2") : QString();
  if (account_) oldColumnSection = account_->AccountID + QStringLiteral("-Order Book") + version;

  head_.setSummary(fillSummary_);
  head_.addBesideTabs(toggle_);
  texts.add([this] { showButtons(buttonsShown_); });
  connect(toggle_, &QPushButton::clicked, this, &COrderBookHKG::OnToggleButtons);
  connect(grid_, &GridView::completed, this, [this] { listChanged(); });
  SetUpActions();
  SetUpColumns();
}

void COrderBookHKG::SetUpActions() {
  std::vector<Action> actions = commonActions();
  actions.insert(std::ranges::find(actions, int(Text::HiddenButton), &Action::textId),
                 {"", Text::AlgoModifyButton, look::Icon::Algo, [this] { OnAlgo(); }});
  actions.insert(actions.end(), {{"", Text::FilterButton, look::Icon::Filter, [this] { OnFilter(); }, false},
                                 {"", Text::ModifyParmButton, look::Icon::Settings, [this] { OnModifyAlgo(); }},
                                 {"MODIFYINCLOT",
                                  0,
                                  {},
                                  [this] {
                                    if (isQuantityIncreaseAllowed()) StepQuantity(true);
                                  }},
                                 {"MODBESTBID", 0, {}, [this] { modifyToBest(true); }},
                                 {"MODBESTASK", 0, {}, [this] { modifyToBest(false); }}});
  addActions(std::move(actions));
  BookHead::keepRoomFor(button(Text::ModifyParmButton));
}

void COrderBookHKG::SetUpColumns() {
  using namespace OrderColumn;
  auto columns = orderColumns(
      {Copy,     Status,       Side,          Symbol,           SymbolName,   PriceDown,    Price,     PriceUp,
       Quantity, Cancel,       FillQuantity,  LeaveQuantity,    OrderType,    FillPrice,    NetAmount, OrderNo,
       Currency, TriggerPrice, TriggerTarget, TriggerCondition, TimeInForce,  RejectReason, Broker,    Channel,
       Exchange, OrderDate,    InputTime,     ExpiryDate,       LastFillTime, GreyMarket},
      userLevel_);
  if (userLevel_ == 2) {  // these columns keep their colours in the selected row
    for (auto& column : columns) {
      if (column.id == Side) column.trait = CGridColumnTraitOrderSide{.keepsColours = true};
      if (column.id == Symbol) column.trait = CGridColumnOrderSymbolTrail{};
      if (column.id == OrderNo) column.trait = CGridColumnOrderOrderNoTrail{};
    }
  }
  grid_->setColumns(std::move(columns));
}

void COrderBookHKG::UpdateActionButtons() {
  OrderBookCore::UpdateActionButtons();
  const COrders* order = GetSelectedOrder();
  const bool hasWorkingOrders =
      shownTab() == BookTab::Whole || shownTab() == COrders::QueueTab || shownTab() == COrders::MemberTab;
  button(Text::AlgoModifyButton).setVisible(mayUseAlgo(accountOf(account_)));
  button(Text::AlgoModifyButton).setEnabled(order && order->CanAddAlgo);
  button(Text::ModifyParmButton).setVisible(order && order->CanModifyAutoAlgo && hasWorkingOrders);
  button(Text::FilterButton).setVisible(shownTab() == COrders::CustomTab);
}

void COrderBookHKG::listChanged() {
  fillSummary_->setVisible(userLevel_ == 2 && !currentOptions().ordBookHideFillSummary);
  if (!fillSummary_->isHidden()) fillSummary_->FillFillSummary(grid_->whyIncomplete().isEmpty());
  if (currentOptions().popAlertOrder && userLevel_ == 2 && attentionCount_ > 0)
    platform::post(targetId(), WM_APP_REFRESH, kOpenAlertList);
}

qintptr COrderBookHKG::onMessage(platform::Message& message) {
  // When the link is lost, drops the cancellations and price changes that were to follow an answer: the user decides
  // anew once they see their orders again.
  if (message.id == WM_APP_API_DISCONNECTED) {
    cancelsAfterAlgo_.clear();
    patience_.startOnce({}, [this] { tellUnchanged(std::exchange(bestPrices_, {})); });
  }
  if (message.id == WM_APP_REFRESH && message.wParam == kOpenAlertList) theApp().m_features.get<NewRefusals>().show();
  return OrderBookView::onMessage(message);
}

void COrderBookHKG::OnFilter() {
  if (chooseStatusFilter(statuses_)) RebuildList();
}

void COrderBookHKG::OnToggleButtons() {
  showButtons(!buttonsShown_);
  RebuildList();  // a filter whose fields are hidden does not apply
}

void COrderBookHKG::showButtons(bool shown) {
  buttonsShown_ = shown;
  head_.actions->setVisible(shown);
  toggle_->SetToolTipText(labelText(textOf(shown ? Text::HideButtonsButton : Text::ShowButtonsButton)));
}

QStringList COrderBookHKG::GetLayoutFields() const {
  return {buttonsShown_ ? QStringLiteral("S") : QStringLiteral("H")};
}

void COrderBookHKG::RestoreLayoutFields(const QStringList& fields) {
  if (const QString state = fields.value(0); state == u"S" || state == u"H") showButtons(state == u"S");
}
