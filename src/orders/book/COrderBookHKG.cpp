#include "orders/book/COrderBookHKG.h"

#include <QHBoxLayout>

#include "controls/button/ImageButtons.h"
#include "controls/grid/orders/OrderTraits.h"
#include "core/AppMessages.h"
#include "model/records/RecordText.h"
#include "model/requests/Requests.h"
#include "orders/book/COrderBookAlert.h"
#include "orders/book/FillSummary.h"
#include "orders/book/OrderAttention.h"
#include "orders/book/OrderColumns.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr char kZone[] = "ZoneA";
constexpr char kStatusFilter[] = "HV_ORDER_BOOK_STAUTS_FILTER";  // so it stands among everybody's settings
constexpr int kAlgo = 300052, kFilter = 300068, kAutoAlgo = 300069;

const OptionValues& options() { return theApp().m_mainStorage.options.current(); }

const CAccountType* tradingAccount() { return theApp().m_mainStorage.accounts.GetTradingAccountType(kZone); }

bool mayUseAlgo(const CAccountType* accountType) {
  const CAccount* account =
      accountType ? theApp().m_mainStorage.accounts.GetAccount(accountType->AccountID) : nullptr;
  return account && flagAt(account->BusinessNature, 9);
}

OrderStatusFilter savedStatuses() {
  OrderStatusFilter statuses{};
  if (const CAccountSettings* setting = theApp().m_mainStorage.accounts.GetSetting(kStatusFilter))
    for (size_t i = 0; i < statuses.size(); ++i) statuses[i] = flagAt(setting->SettingValue, qsizetype(i));
  return statuses;
}

}  // namespace

COrderBookHKG::COrderBookHKG()
    : OrderBookCore(kZone,
                    [] {
                      std::vector<Tab> tabs = {{WholeTab, 400052},           {COrders::QueueTab, 400053},
                                               {COrders::ExecutedTab, 400054}, {COrders::HiddenTab, 400055},
                                               {COrders::CustomTab, 400056},   {COrders::AlertTab, 400057}};
                      if (options().combineLargeOrder && theApp().m_nUserLevel == 2)
                        tabs.push_back({COrders::MemberTab, 400058});
                      return tabs;
                    }()),
      account_(tradingAccount()),
      userLevel_(theApp().m_nUserLevel),
      isAlgoAllowed_(mayUseAlgo(account_)),
      actions_(*this, account_, [this](bool locked) { grid_->setActionsLocked(locked); }),
      fillSummary_(new FillSummary(kZone, texts)),
      toggle_(new CButtonToolTip(look::Icon::More)) {
  statuses_ = savedStatuses();
  const QString version = userLevel_ == 0 ? QStringLiteral(" V2") : QString();
  if (account_) oldColumnSection = account_->AccountID + QStringLiteral("-Order Book") + version;

  strip_->addWidget(fillSummary_);
  strip_->addWidget(toggle_);
  fillSummary_->setVisible(userLevel_ == 2 && !options().ordBookHideFillSummary);
  texts.add([this] { ShowButtons(buttonsShown_); });
  connect(toggle_, &QPushButton::clicked, this, [this] { ShowButtons(!buttonsShown_); });
  SetUpActions();
  SetUpColumns();
}

void COrderBookHKG::SetUpActions() {
  const auto first = [this](auto act) { return [this, act] { withOrder([&](COrders& order) { act(order); }); }; };
  const auto step = [=, this](void (OrderActions::*change)(COrders&, bool), bool up) {
    return first([=, this](COrders& order) { (actions_.*change)(order, up); });
  };
  const auto toBest = [=, this](bool bid) {
    return first([=, this](COrders& order) { actions_.AskBestPrice(order, bid); });
  };
  addActions({
      {"REFRESH", 300013, 540, [this] { RequestOrders(); }},
      {"DETAIL", 300010, 542, [this] { ShowOrderDetail(); }},
      {"RELEASE", 300014, 547, [this] { ReleaseOrders(); }},
      {"CANCEL", 300001, 541, [this] { CancelOrders(); }},
      {"MODIFYPRICE", 300012, 543, [this] { modify(OrderChange::Price); }},
      {"", kAlgo, 699, first([this](COrders& order) { actions_.ChangeAlgo(order); })},
      {"HIDDEN", 300011, 546, [this] { HideOrders(); }},
      {"AVERAGE", 300020, 544, [this] { showAverageFills(zoomType()); }},
      {"NOTED", 300000, 549, [this] { OnNoted(); }},
      {"", kFilter, 711, [this] { OnFilter(); }},
      {"", kAutoAlgo, 718, first([this](COrders& order) { actions_.ChangeAutoAlgo(order); })},
      {"MODIFYQTY", 0, 0, [this] { modify(OrderChange::Quantity); }},
      {"COPYORDER", 0, 0, first([this](COrders& order) { actions_.CopyOrder(order); })},
      {"MODIFYINCSPD", 0, 0, step(&OrderActions::StepPrice, true)},
      {"MODIFYDECSPD", 0, 0, step(&OrderActions::StepPrice, false)},
      {"MODIFYINCLOT", 0, 0, step(&OrderActions::StepQuantity, true)},
      {"MODIFYDECLOT", 0, 0, step(&OrderActions::StepQuantity, false)},
      {"MODBESTBID", 0, 0, toBest(true)},
      {"MODBESTASK", 0, 0, toBest(false)},
      {"CHANGETAB", 0, 0, [this] { showNextTab(); }},
  });
  button(kAlgo).setVisible(isAlgoAllowed_);
}

void COrderBookHKG::SetUpColumns() {
  using namespace OrderColumn;
  auto columns = orderColumns(
      {Copy,         Status,    Side,      Symbol,   SymbolName,  PriceDown,    Price,         PriceUp,
       Quantity,     Cancel,    FillQuantity, LeaveQuantity, OrderType, FillPrice, NetAmount,  OrderNo,
       Currency,     TriggerPrice, TriggerTarget, TriggerCondition, TimeInForce, RejectReason, Broker, Channel,
       Exchange,     OrderDate, InputTime, ExpiryDate, LastFillTime, GreyMarket},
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

void COrderBookHKG::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"ORDERS_LISTBYACCOUNTID") RebuildList();
  actions_.OnApiReply(reply, GetSingleSelectedOrder());
}

void COrderBookHKG::RequestOrders() {
  if (account_) SendRequest(BuildOrdersListByAccountId(account_->AccountID, account_->AccountType, kZone));
}

void COrderBookHKG::ShowOrderDetail() {
  withOrder([this](COrders& order) { theApp().OpenOrderDetail(zoomType(), order); });
}

void COrderBookHKG::modify(OrderChange::What first) {
  withOrder([&](COrders& order) { actions_.ModifyOrder(order, first); });
}

void COrderBookHKG::OnNoted() {
  if (shownTab() != COrders::AlertTab) return;
  withOrder([this](COrders& order) {
    if (noteOrder(order)) RebuildList();
  });
}

void COrderBookHKG::OnFilter() {
  if (chooseStatusFilter(statuses_)) RebuildList();
}

void COrderBookHKG::OnGridClick(COrders& order, int column) {
  switch (column) {
    case OrderColumn::Copy: return actions_.CopyOrder(order);
    case OrderColumn::Cancel: return actions_.CancelOneOrder(order);
    case OrderColumn::PriceUp: return actions_.StepPrice(order, true);
    case OrderColumn::PriceDown: return actions_.StepPrice(order, false);
  }
}

void COrderBookHKG::UpdateActionButtons() {
  OrderBookCore::UpdateActionButtons();
  const COrders* order = GetSingleSelectedOrder();
  const bool isEarlyTab = shownTab() == WholeTab || shownTab() == COrders::QueueTab;
  button(kAlgo).setEnabled(order && order->CanAddAlgo);
  button(kAutoAlgo).setVisible(order && order->CanModifyAutoAlgo && isEarlyTab);
  button(kFilter).setVisible(shownTab() == COrders::CustomTab);
}

void COrderBookHKG::listChanged() {
  if (!fillSummary_->isHidden()) fillSummary_->FillFillSummary();
  if (options().popAlertOrder && userLevel_ == 2 && attentionCount_ > 0 && !isAlertListOpen_)
    platform::post(targetId(), WM_APP_REFRESH, kOpenAlertList);
}

void COrderBookHKG::OnRefresh(qintptr wParam, qintptr lParam) {
  wParam == kOpenAlertList ? OpenAlertList() : OrderBookCore::OnRefresh(wParam, lParam);
}

qintptr COrderBookHKG::onMessage(platform::Message& message) {
  if (message.id == WM_APP_API_DISCONNECTED) actions_.LinkLost();
  return OrderBookCore::onMessage(message);
}

void COrderBookHKG::OpenAlertList() {
  if (attentionCount_ < 1 || isAlertListOpen_) return;
  isAlertListOpen_ = true;
  const bool allNoted = COrderBookAlert(account_, zoomType()).exec() == QDialog::Accepted;
  isAlertListOpen_ = false;
  if (allNoted) platform::post(targetId(), WM_APP_REFRESH, 1);
}

void COrderBookHKG::ShowButtons(bool shown) {
  buttonsShown_ = shown;
  actionBar_->setVisible(shown);
  toggle_->SetToolTipText(labelText(theApp().GetText(shown ? 300027 : 300026)));
}

QStringList COrderBookHKG::GetLayoutFields() const { return {buttonsShown_ ? QStringLiteral("S") : QStringLiteral("H")}; }

void COrderBookHKG::RestoreLayoutFields(const QStringList& fields) {
  if (fields.contains(u"S") || fields.contains(u"H")) ShowButtons(fields.first() == u"S");
}
