// AI orders: placing them, and changing their state.
#include "practice/PracticeMarket.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

constexpr const char* kNoAIOrder = "50304";

QString listAIOrders(Request& request) {
  const QString account = request.text("AccountID");
  if (!request.session.owns(account)) return request.refused("50101");
  QStringList rows;
  for (const AIOrder& order : request.market.aiOrders.all()) {
    XmlElement row("ROW");
    if (order.text("AccountID") == account && order.text("AccountType") == request.text("AccountType"))
      rows.append(describe(row, order.fields).text());
  }
  return request.rows(rows);
}

QString add(Request& request) {
  PracticeMarket& market = request.market;
  if (!request.account()) return request.refused("50101");
  if (!market.instruments.find(request.text("Exchange"), request.text("Symbol")) ||
      !market.instruments.find(request.text("ActionExchange"), request.text("ActionSymbol"))) {
    return request.refused("50209");
  }
  return request.answer().attr("AIRefNo", market.aiOrders.add(fieldsOf(request.element)).text("AIRefNo")).text();
}

AIOrder* ownAIOrder(Request& request) {
  AIOrder* order = request.market.aiOrders.find(request.text("AIRefNo"));
  const bool isWorking = order && order->text("Status") < u"3"_s;
  return isWorking && request.session.owns(order->text("AccountID")) ? order : nullptr;
}

QString changePrices(Request& request) {
  AIOrder* order = ownAIOrder(request);
  if (!order) return request.refused(kNoAIOrder);
  request.market.aiOrders.changePrices(*order, fieldsOf(request.element));
  return request.answer().attr("AIRefNo", order->text("AIRefNo")).text();
}

QString changeStatus(Request& request) {
  AIOrder* order = ownAIOrder(request);
  if (!order) return request.refused(kNoAIOrder);
  request.market.aiOrders.changeStatus(*order, request.text("Status"), request.text("ActionedBy"));
  return request.answer().attr("AIRefNo", order->text("AIRefNo")).text();
}

constexpr RequestRow kAIOrderRows[] = {
    {"AIORDERS_LISTBYACCOUNTID", listAIOrders},
    {"AIORDERS_INSERT", add},
    {"AIORDERS_UPDATE", changePrices},
    {"AIORDERS_UPDATESTATUS", changeStatus},
};

}  // namespace

std::span<const RequestRow> aiOrderRequests() { return kAIOrderRows; }
