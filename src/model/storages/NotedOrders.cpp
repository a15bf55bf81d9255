#include "model/storages/NotedOrders.h"

#include "model/storages/CMainStorage.h"

namespace {

const QString kNotedOrders = QStringLiteral("HV_ORD_NOTED");

QStringList notedOrders(const CMainStorage& model) {
  const CAccountSettings* noted = model.accounts.GetSetting(kNotedOrders);
  return noted ? noted->SettingValue.split(u',', Qt::SkipEmptyParts) : QStringList();
}

}  // namespace

bool isNotedOrder(const CMainStorage& model, const QString& orderNo) { return notedOrders(model).contains(orderNo); }

void rememberNoted(CMainStorage& model, const std::vector<COrders*>& orders) {
  QStringList noted = notedOrders(model);
  noted.removeIf([&](const QString& orderNo) { return !model.orders.GetOrder(orderNo); });  // of earlier days
  for (const COrders* order : orders)
    if (order->AttentionNoted && orderStatusFamily(order->Status) == OrderStatusFamily::Rejected)
      noted << order->OrderNo;
  noted.removeDuplicates();
  model.settings.send({{kNotedOrders, noted.join(u',')}});
}
