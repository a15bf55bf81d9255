// Changing, cancelling and releasing orders that the server has.
#pragma once

#include <QString>

#include <chrono>
#include <optional>

struct OrderActionRecord {
  OrderActionRecord(QString orderNo, double newQuantity, double newPrice, bool cancelIt, bool wholeGroup,
                    QString triggerPx = {}, QString ocoPx = {}, QString ocoTrigPx = {});

  QString OrderNo;
  double quantity;
  double price;
  bool cancel;
  bool group;
  int Priority = 5;
  QString TriggerPx;
  QString OCOPx;
  QString OCOTrigPx;
  std::chrono::milliseconds madeAt;
};

// The user's skill: it sets how soon an order or action may be repeated, and is sent as a letter.
struct TraderSkill {
  int level = 0;  // 0, 1 or 2
  bool fastActions = false;
  QString letter() const;
  std::chrono::milliseconds orderRepeatInterval() const;
  std::chrono::milliseconds actionRepeatInterval() const;
};

// Empty when the action repeats `last` too soon. Otherwise the request, and `last` becomes this action.
std::optional<QString> BuildOrderActionRequest(OrderActionRecord action, std::optional<OrderActionRecord>& last,
                                               const TraderSkill& trader);

// Several orders in one request: each number is followed by a comma.
QString ListOrderNos(const QStringList& orderNos);

QString BuildOrdersRequestModifyRequest(const OrderActionRecord& action, const QString& skill);
QString BuildGroupOrdersRequestModifyRequest(const OrderActionRecord& action, const QString& skill);
QString BuildOrdersRequestModify(const QString& orderNo, const QString& skill, double quantity, double price);
QString BuildOrdersRequestCancel(const QString& orderNo, const QString& skill, int priority = 5);
QString BuildOrdersRequestCancelGroup(const QString& orderNo, const QString& skill, int priority = 5);
QString BuildOrdersHeldToNewSingle(const QString& orderNo);
QString BuildOrdersHeldToNewSingleGroup(const QString& orderNo);
QString BuildOrdersHeldToNewMultiple(const QString& orderNoList);
QString BuildOrdersBulkCancelRequest(const QString& orderNoList, const QString& skill);

// Moves orders to the order books' hidden tab, or back.
QString BuildOrdersHidden(const QString& orderNo, bool hidden);
QString BuildOrdersHiddenGroup(const QString& orderNo, bool hidden);
QString BuildOrdersHiddens(const QString& orderNoList, bool hidden);
