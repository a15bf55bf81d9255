#include "orders/detail/OrderConditions.h"

#include <json/json.h>

#include "core/Numbers.h"
#include "model/MarketTime.h"
#include "model/records/RecordText.h"
#include "orders/ticket/OrderDraft.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageText.h"

namespace {

// Places of the flags in `StatusFlag`
enum ConditionFlag {
  PriceTrigger = 3,
  ChecksOnTrigger = 6,
  AuctionCounts = 15,
  OcoDirection = 33,
  IsOco = 47,
  OcoTriggered = 52
};

// The order's parameters, which are JSON. Not an object when the text can't be read as one.
Json::Value parseParameters(const QString& text) {
  const QByteArray bytes = text.toUtf8();
  const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
  Json::Value root;
  try {
    if (reader->parse(bytes.begin(), bytes.end(), &root, nullptr) && root.isObject()) return root;
  } catch (const Json::Exception&) {  // nested too deeply
  }
  return {};
}

QString parameter(const Json::Value& parameters, const char* name) {
  const Json::Value& value = parameters[name];
  return value.isArray() || value.isObject() ? QString() : QString::fromStdString(value.asString());
}

QString timeOrderText(const Json::Value& parameters) {
  QString time = parameter(parameters, "time");
  if (time.isEmpty()) return {};
  if (time.size() == 6) time.insert(4, u':').insert(2, u':');
  return fillIn(textOf(Text::TimeToSendAt), {asHongKongTime(time)});
}

QString icebergText(const Json::Value& parameters) {
  QStringList figures;
  for (const char* name : {"totalqty", "eachqty", "totalfilledqty"})
    figures << FormatNumber(leadingDouble(parameter(parameters, name)), 0, true);
  const QString head = parameter(parameters, "headorderno");
  const QString first = head.isEmpty() ? textOf(Text::FirstOrder) : textOf(Text::FirstOrderNo) + u' ' + head;
  return QStringLiteral("%1 %2 (%3)")
      .arg(textOf(Text::IcebergOrder), fillIn(textOf(Text::IcebergSummary), figures), first);
}

QString advancedOrderText(const QString& instruction) {
  const Json::Value parameters = parseParameters(instruction);
  if (parameters["name"].isNull()) return {};
  const QString name = parameter(parameters, "name");
  if (name == u"timeorder") return timeOrderText(parameters);
  return name == u"iceberg" ? icebergText(parameters) : textOf(Text::UnknownTriggerCondition);
}

QString priceTriggerText(const COrders& order) {
  const auto is = [&](ConditionFlag flag, char16_t code) { return flagAt(order.StatusFlag, flag, code); };
  if (!is(PriceTrigger, '1') && !is(PriceTrigger, '2')) return {};
  const QString& watched = order.TriggerSymbol.isEmpty() ? order.Symbol : order.TriggerSymbol;
  QStringList terms;
  if (is(AuctionCounts, '1')) terms << textOf(Text::WithAuctionSession);
  if (is(AuctionCounts, '2')) terms << textOf(Text::WithoutAuctionSession);
  terms << textOf(is(ChecksOnTrigger, 'Y') ? Text::BalancesUpdatedOnTrigger : Text::BalancesUpdatedAtOnce);
  return QStringLiteral("%1 %2 [%3]")
      .arg(fillIn(textOf(is(PriceTrigger, '1') ? Text::IfSymbolAtOrAbove : Text::IfSymbolAtOrBelow), {watched}),
           FormatNumber(order.TriggerPx, 3, true), terms.join(u", "));
}

QString joined(QStringList parts) {
  parts.removeAll(QString());
  return parts.join(u", ");
}

QString otherLegState(const COrders& order) {
  using enum OrderStatusFamily;
  constexpr OrderStatusFamily kEnded[] = {Done, Rejected, Cancelled, Deleted};
  if (flagAt(order.StatusFlag, OcoTriggered)) return textOf(Text::AlertTriggered);
  const bool hasEnded = std::ranges::count(kEnded, orderStatusFamily(order.Status)) > 0;
  return textOf(hasEnded ? Text::AIOrderCancelled : Text::WaitingTrigger);
}

}  // namespace

QString triggerConditionText(const COrders& order) {
  const QString condition = joined({advancedOrderText(order.InstructionPre), priceTriggerText(order)});
  return condition.isEmpty() ? textOf(Text::SendNow) : condition;
}

std::vector<OrderCondition> conditionsOf(const COrders& order) {
  std::vector<OrderCondition> conditions;
  const auto add = [&](const QString& text, bool (*isIn)(const OrderDraft&)) {
    if (!text.isEmpty()) conditions.push_back({text, isIn});
  };
  const bool isStop = isStopOrder(order.OrdType), isOco = flagAt(order.StatusFlag, IsOco, u'S');
  add(joined({advancedOrderText(order.InstructionPre), isStop ? QString() : priceTriggerText(order),
              isOco ? ocoParametersText(order) : QString()}),
      [](const OrderDraft& copy) { return copy.waits(); });
  if (isStop)
    add(textOf(Text::StopPrice) + u' ' + FormatNumber(order.TriggerPx, Zone::Global.priceDecimals(), true),
        [](const OrderDraft& copy) { return isStopOrder(copy.orderType); });
  if (order.IsAutoAlgo)
    add(textOf(Text::OppositeOrderFollows), [](const OrderDraft& copy) { return copy.algo != AlgoTerms(); });
  if (order.IsAllOrNothing)
    add(textOf(order.Zone == Zone::Global ? Text::AllOrNone : Text::AllOrNothing),
        [](const OrderDraft& copy) { return copy.allOrNothing; });
  if (order.TimeInForce != u"DAY" && order.GoodTill() != orderDayOf(order.Exchange))
    add(order.FormatTimeInForce(), [](const OrderDraft& copy) { return copy.timeInForce != u"DAY"; });
  if (order.IsHeld()) add(textOf(Text::Held), [](const OrderDraft& copy) { return copy.held; });
  return conditions;
}

QString rejectReasonOf(const COrders& order) {
  CHalvexClientApp& app = theApp();
  const QString& reason = order.RejectReason;
  if (reason.isEmpty()) return {};
  const QString known = theModel().system.FormatErrorText(reason, app.GetLanguage());
  if (known != reason || app.GetLanguage() == 0) return known;
  const QString& byCode = app.GetErrorText(order.RejectCode);  // in Chinese; less exact than the server's English text
  return byCode.isEmpty() ? reason : byCode;
}

QString ocoParametersText(const COrders& order) {
  const CHalvexClientApp& app = theApp();
  if (!flagAt(order.StatusFlag, IsOco, u'S')) return textOf(Text::NotAvailable);
  QStringList values{textOf(flagAt(order.StatusFlag, OcoDirection, u'1') ? Text::OcoIfAtOrAbove : Text::OcoIfAtOrBelow),
                     fixedText(order.OCOTrigPx, 4), otherLegState(order)};
  // English begins with the new price, Chinese with the condition.
  values.insert(app.GetLanguage() == 0 ? 0 : 2, fixedText(order.OCOPx, 4));
  return fillIn(QString(textOf(Text::OcoSummary)).replace(QLatin1String("%.4f"), QLatin1String("%s")), values);
}
