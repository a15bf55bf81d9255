#include "orders/book/COrderBookAlert.h"

#include <QVBoxLayout>

#include "controls/button/ImageButtons.h"
#include "look/Look.h"
#include "orders/book/OrderAttention.h"
#include "orders/book/OrderColumns.h"
#include "orders/book/OrderListKeys.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"

namespace {

constexpr Zone kAlertZone = Zone::HongKong;

std::vector<COrders*> waitingOrders() {
  std::vector<COrders*> orders = theApp().m_mainStorage.orders.GetZoneOrders(kAlertZone);
  std::erase_if(orders, [](const COrders* order) {
    return !order->isLinked() || !order->NeedsAttention || order->AttentionNoted;
  });
  return orders;
}

}  // namespace

COrderBookAlert::COrderBookAlert(const CAccountType* account, int zoomType)
    : list_(new CGridOrderBook(*this)),
      hidden_(new COrderBookButton(look::Icon::Hide)),
      noted_(new COrderBookButton(look::Icon::Noted)) {
  offersMenu = false;
  positionKey = QStringLiteral("HV_POS_OrdBkHK_Alert");
  columnKey = QStringLiteral("HV_COL_OrdBkAlert");
  if (account) oldColumnSection = account->AccountID + QStringLiteral("-Order Book Alert");
  grid = list_;
  setWindowIcon(look::icon(look::Icon::New));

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

  SetTexts();
  SetUpColumns();
  resize(QSize(zoomedWidth(900, zoomType), zoomedWidth(300, zoomType)).boundedTo(parentWidget()->size()));
  RestorePosition();
  zoomForm(*this, this->zoomType());
  RestoreColumns();  // as wide as they were at the size of that time
  SetZoomType(zoomType);
  zoomForm(*this, zoomType);
}

void COrderBookAlert::SetTexts() {
  texts.title(this, Text::ModifyOrderTitle);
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

int COrderBookAlert::exec() {
  RefreshList();
  return list_->isEmpty() ? int(Accepted) : CApiDialogView::exec();
}

void COrderBookAlert::done(int result) {
  SavePosition();
  CApiDialogView::done(result);
}

// Relative to the main window, which may have moved since.
void COrderBookAlert::RestorePosition() {
  const CAccountSettings* setting = theApp().m_mainStorage.accounts.GetSetting(positionKey);
  if (!setting) return;
  const LayoutEntry entry = LayoutEntry::parse(setting->SettingValue);
  SetZoomType(entry.zoom.value_or(zoomType()));
  if (!entry.place.isEmpty()) setGeometry(entry.place.translated(parentWidget()->geometry().topLeft()));
}

void COrderBookAlert::SavePosition() const {
  if (theApp().m_bClosing || theApp().m_bReloadingLayout) return;
  const QRect place = geometry().translated(-parentWidget()->geometry().topLeft());
  SettingsSync& settings = theApp().m_mainStorage.settings;
  settings.SetPendingSetting(positionKey, LayoutEntry{place, zoomType(), {}}.text());
  settings.SetPendingSetting(columnKey, list_->columnLayout().trimmed());
}

void COrderBookAlert::RefreshList() {
  list_->setRecords(waitingOrders());
  if (list_->isEmpty()) return accept();
  list_->setFocus();
  if (list_->selectedRows().empty()) list_->choose(0);
}

void COrderBookAlert::OnNoted() {
  COrders* order = list_->selectedRecord();
  if (order && noteOrder(*order)) RefreshList();
}

void COrderBookAlert::OnHidden() {
  hideOrders(list_->selectedRecords(), true, *this);
  RefreshList();
}

bool COrderBookAlert::wantsKey(const QKeyEvent& key) const { return !orderListAction(key, kAlertZone).isEmpty(); }

bool COrderBookAlert::takeKey(const QKeyEvent& key) {
  const QString word = orderListAction(key, kAlertZone);
  const bool ends = platform::keyCode(key) == platform::keys::Enter;
  if (word != u"NOTED" && word != u"HIDDEN" && !ends) return false;
  if (key.isAutoRepeat()) return true;
  if (word == u"NOTED")
    OnNoted();
  else if (word == u"HIDDEN")
    OnHidden();
  else
    accept();
  return true;
}

QString COrderBookAlert::GetCellText(const COrders& order, int position) const {
  return orderText(GetColumnAt(position), order);
}
