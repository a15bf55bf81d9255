#include "orders/change/COrderStatusFilterDlg.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QPushButton>

#include "look/Look.h"
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"

namespace {

constexpr int kStatuses[] = {Text::StatusHeld,      Text::StatusNew,     Text::StatusQueued,  Text::StatusRejected,
                             Text::StatusCancelled, Text::StatusDeleted, Text::StatusWaiting, Text::StatusPartFilled,
                             Text::StatusFilled,    Text::StatusNextOpen};
constexpr int kRowsInColumn = 5;

QString settingValue(const OrderStatusFilter& statuses) {
  QString value;
  for (const bool shown : statuses) value += shown ? u'Y' : u'N';
  return value;
}

}  // namespace

COrderStatusFilterDlg::COrderStatusFilterDlg(const OrderStatusFilter& shown)
    : settingName_(theApp().GetZone().settingKey("HV_ORDER_BOOK_STAUTS_FILTER")), chosen_(shown) {
  static_assert(std::size(kStatuses) == std::tuple_size_v<OrderStatusFilter>);
  texts.title(this, Text::OrderStatusFilterTitle);
  setWindowIcon(look::icon(look::Icon::Queued));
  QGridLayout* grid = dialogGrid(*this);
  grid->setHorizontalSpacing(24);
  for (size_t i = 0; i < boxes_.size(); ++i) {
    boxes_[i] = texts.caption(new QCheckBox, kStatuses[i]);
    boxes_[i]->setChecked(shown[i]);
    boxes_[i]->setMinimumSize(120, look::kDialogField);
    grid->addWidget(boxes_[i], int(i) % kRowsInColumn, int(i) / kRowsInColumn);
  }
  QPushButton* apply = dialogButton(textOf(Text::Apply));
  QPushButton* cancel = dialogButton(textOf(Text::CancelButton));
  apply->setDefault(true);
  grid->setRowMinimumHeight(kRowsInColumn, 8);
  grid->addLayout(dialogButtons({apply, cancel}), kRowsInColumn + 1, 0, 1, 2);
  grid->setSizeConstraint(QLayout::SetFixedSize);
  connect(apply, &QPushButton::clicked, this, &COrderStatusFilterDlg::apply);
  connect(cancel, &QPushButton::clicked, this, &QDialog::reject);
}

void COrderStatusFilterDlg::apply() {
  for (size_t i = 0; i < boxes_.size(); ++i) chosen_[i] = boxes_[i]->isChecked();
  const CAccountType* account = theModel().accounts.GetTradingAccountType(theApp().GetZone());
  if (!account || !SendRequest(BuildAccountSettingsUpdate({account->AccountID, settingName_, settingValue(chosen_)})))
    CAlertDlg::Show(Text::NotConnected);
}

void COrderStatusFilterDlg::OnApiReply(const CApiReplyData& reply) {
  if (reply.API != u"ACCOUNTSETTINGS_UPDATE") return;
  if (isRefusal(reply)) return CAlertDlg::ShowReply(reply.element);
  // Stores what the server has accepted, for the next order book that opens.
  theModel().accounts.SetSetting(settingName_, settingValue(chosen_));
  accept();
}
