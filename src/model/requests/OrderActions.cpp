#include "model/requests/OrderActions.h"

#include <tuple>

#include "core/Format.h"
#include "core/XmlElement.h"
#include "platform/Clock.h"

using namespace std::chrono_literals;

namespace {

constexpr int kHiddenType = 3;

// Some global orders are for a fraction of a share.
QString sharesText(double quantity) { return FormatNumberTrimmed(quantity).remove(u','); }

XmlElement startModify(const QString& orderNo, double quantity, double price, const QString& skill) {
  XmlElement element("ORDERS_REQUEST_MODIFY");
  element.attr("OrderNo", orderNo)
      .attr("Qty", sharesText(quantity))
      .price("Price", price)
      .attr("Channel", "1")
      .attr("PreRiskCheck", "0")
      .attr("RiskReason", "")
      .attr("Skill", skill);
  return element;
}

XmlElement startCancel(const QString& orderNo, const QString& skill) {
  XmlElement element("ORDERS_REQUEST_CANCEL");
  element.attr("OrderNo", orderNo).attr("Channel", "1").attr("Skill", skill);
  return element;
}

XmlElement startRelease(const QString& orderNo) {
  XmlElement element("ORDERS_HELD_TO_NEW_SINGLE");
  element.attr("OrderNo", orderNo).attr("CreditReason", "").attr("PreCreditCheck", "0");
  return element;
}

XmlElement startHide(const QString& orderNo, bool hidden) {
  XmlElement element("ORDERS_HIDDEN");
  element.attr("OrderNo", orderNo).attr("Type", kHiddenType).attr("Hidden", wireFlag(hidden));
  return element;
}

auto termsOf(const OrderActionRecord& a) {
  return std::tie(a.quantity, a.price, a.cancel, a.group, a.TriggerPx, a.OCOPx, a.OCOTrigPx);
}

QString requestFor(const OrderActionRecord& action, const QString& skill) {
  if (action.cancel)
    return action.group ? BuildOrdersRequestCancelGroup(action.OrderNo, skill, action.Priority)
                        : BuildOrdersRequestCancel(action.OrderNo, skill, action.Priority);
  return action.group ? BuildGroupOrdersRequestModifyRequest(action, skill)
                      : BuildOrdersRequestModifyRequest(action, skill);
}

}  // namespace

OrderActionRecord::OrderActionRecord(QString orderNo, double newQuantity, double newPrice, bool cancelIt,
                                     bool wholeGroup, QString triggerPx, QString ocoPx, QString ocoTrigPx)
    : OrderNo(std::move(orderNo)),
      quantity(newQuantity),
      price(newPrice),
      cancel(cancelIt),
      group(wholeGroup),
      TriggerPx(std::move(triggerPx)),
      OCOPx(std::move(ocoPx)),
      OCOTrigPx(std::move(ocoTrigPx)),
      madeAt(platform::steadyNow()) {}

QString TraderSkill::letter() const {
  return level == 2 ? QStringLiteral("P") : level == 1 ? QStringLiteral("S") : QStringLiteral("N");
}

std::chrono::milliseconds TraderSkill::orderRepeatInterval() const {
  return fastActions ? 100ms : level == 2 ? 150ms : level == 1 ? 250ms : 500ms;
}

std::chrono::milliseconds TraderSkill::actionRepeatInterval() const {
  return fastActions ? 100ms : level == 2 ? 150ms : level == 1 ? 250ms : 1000ms;
}

std::optional<QString> BuildOrderActionRequest(OrderActionRecord action, std::optional<OrderActionRecord>& last,
                                               const TraderSkill& trader) {
  const auto now = platform::steadyNow();
  if (last && last->OrderNo == action.OrderNo) {
    const auto elapsed = now - last->madeAt;
    if (elapsed <= trader.actionRepeatInterval() && termsOf(action) == termsOf(*last)) return {};
    if (trader.level == 0 && elapsed < 5s) action.Priority = 2;
  }
  QString request = requestFor(action, trader.letter());
  action.Priority = 5;
  action.madeAt = now;
  last = std::move(action);
  return request;
}

QString ListOrderNos(const QStringList& orderNos) {
  QString list;
  for (const QString& orderNo : orderNos) list += orderNo + u',';
  return list;
}

QString BuildOrdersRequestModifyRequest(const OrderActionRecord& action, const QString& skill) {
  return startModify(action.OrderNo, action.quantity, action.price, skill)
      .attr("Priority", action.Priority)
      .attr("TriggerPx", action.TriggerPx)
      .attr("OCOPx", action.OCOPx)
      .attr("OCOTrigPx", action.OCOTrigPx)
      .text();
}

QString BuildGroupOrdersRequestModifyRequest(const OrderActionRecord& action, const QString& skill) {
  return startModify(action.OrderNo, action.quantity, action.price, skill)
      .attr("Group", "Y")
      .attr("Priority", action.Priority)
      .text();
}

QString BuildOrdersRequestModify(const QString& orderNo, const QString& skill, double quantity, double price) {
  return startModify(orderNo, quantity, price, skill).attr("Priority", 5).text();
}

QString BuildOrdersRequestCancel(const QString& orderNo, const QString& skill, int priority) {
  return startCancel(orderNo, skill).attr("Priority", priority).text();
}

QString BuildOrdersRequestCancelGroup(const QString& orderNo, const QString& skill, int priority) {
  return startCancel(orderNo, skill).attr("Group", "Y").attr("Priority", priority).text();
}

QString BuildOrdersHeldToNewSingle(const QString& orderNo) { return startRelease(orderNo).text(); }

QString BuildOrdersHeldToNewSingleGroup(const QString& orderNo) {
  return startRelease(orderNo).attr("Group", "Y").text();
}

QString BuildOrdersHeldToNewMultiple(const QString& orderNoList) {
  return XmlElement("ORDERS_HELD_TO_NEW_MULTIPLE").attr("OrderNoList", orderNoList).text();
}

QString BuildOrdersHidden(const QString& orderNo, bool hidden) { return startHide(orderNo, hidden).text(); }

QString BuildOrdersHiddenGroup(const QString& orderNo, bool hidden) {
  return startHide(orderNo, hidden).attr("Group", "Y").text();
}

QString BuildOrdersHiddens(const QString& orderNoList, bool hidden) {
  return XmlElement("ORDERS_HIDDENS")
      .attr("Type", kHiddenType)
      .attr("Hidden", wireFlag(hidden))
      .attr("OrderNoList", orderNoList)
      .text();
}

QString BuildOrdersBulkCancelRequest(const QString& orderNoList, const QString& skill) {
  return XmlElement("ORDERS_REQUEST_BULKCANCEL")
      .attr("OrderNoList", orderNoList)
      .attr("Channel", "1")
      .attr("Skill", skill)
      .text();
}
