#include "orders/detail/DetailRequests.h"

#include "core/XmlElement.h"

namespace {

QString aboutOrder(const char* name, const QString& orderNo) {
  return XmlElement(name).attr("OrderNo", orderNo).text();
}

}  // namespace

QString BuildOrdersFeesListSingle(const QString& orderNo) { return aboutOrder("ORDERS_FEES_LISTSINGLE", orderNo); }
QString BuildOrdersFillListByOrders(const QString& orderNo) { return aboutOrder("ORDERS_FILL_LISTBYORDERS", orderNo); }
QString BuildOrdersModifyListByOrders(const QString& orderNo) {
  return aboutOrder("ORDERS_MODIFY_LISTBYORDERS", orderNo);
}
QString BuildOrdersGTFillListByOrders(const QString& orderNo) {
  return aboutOrder("ORDERSGT_FILL_LISTBYORDERS", orderNo);
}
QString BuildOrdersGTModifyListByOrders(const QString& orderNo) {
  return aboutOrder("ORDERSGT_MODIFY_LISTBYORDERS", orderNo);
}
QString BuildOrdersHitPriceListByOrders(const QString& orderNo) {
  return aboutOrder("ORDERS_HITPRICE_LISTBYORDERS", orderNo);
}
QString BuildOrdersAutoAlgoModifyHist(const QString& orderNo) {
  return aboutOrder("ORDERS_AUTO_ALGO_MODIFY_HIST_LISTBY_ORDERNO", orderNo);
}
