#include "orders/detail/OrderFields.h"

#include "model/records/RecordText.h"
#include "orders/detail/OrderConditions.h"
#include "orders/detail/OrderPage.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

enum FieldFlag { Loops = 29, IsAutomated = 30, IsFractional = 46 };  // places of the flags in `StatusFlag`

LabelValueRow labelled(ColumnTitle label, const QString& value) { return {std::move(label), {value}}; }

QString codeAndName(const COrders& order) {
  const CSymbol* symbol = theModel().symbols.GetSymbol(order.Symbol, order.Exchange);
  return symbol ? order.Symbol + u' ' + symbol->GetName() : order.Symbol;
}

QString typeText(const COrders& order, Zone zone) {
  static const QHash<QString, int> kHongKong = {
      {"AO", Text::TypeAO}, {"EL", Text::TypeEL}, {"SL", Text::TypeSL}, {"MO", Text::TypeMO}};
  static const QHash<QString, int> kGlobal = {
      {"MO", Text::TypeMO}, {"SLO", Text::TypeSLO}, {"SMO", Text::TypeSMO}, {"MIDPX", Text::TypeMidPrice}};
  return textOf(zone.pick(&kHongKong, &kGlobal)->value(order.GetDisplayOrdType(), Text::TypePL));
}

LabelValueRow worthOf(const COrders& order, Zone zone) {
  const bool isByAmount = zone.isGlobal() && flagAt(order.StatusFlag, IsFractional) && order.CashOrderQty > 0;
  if (isByAmount) return labelled(Text::AmountLabel, FormatAmount(order.CashOrderQty));
  const bool isKnown = order.Price > 0;  // not that of a market order
  return labelled(Text::Consideration,
                  isKnown ? FormatAmount(order.Price * order.OrderQty) : textOf(Text::NotAvailable));
}

LabelValueRow loopOf(const COrders& order) {
  if (!flagAt(order.StatusFlag, Loops)) return labelled(Text::Loop, order.FormatLoop());
  return labelled(QStringList{textOf(Text::Loop), textOf(Text::MaxLoop), textOf(Text::Count)}.join(u'/'),
                  QStringLiteral("%1/%2/%3").arg(order.FormatLoop()).arg(order.MxLp).arg(order.GenLvl));
}

}  // namespace

OrderFields orderFields(const OrderPage& page, std::optional<double> totalFees) {
  const COrders& order = page.order();
  OrderFields fields;
  const auto add = [&](LabelValueRow left, LabelValueRow right) {
    fields.left.push_back(std::move(left));
    fields.right.push_back(std::move(right));
  };
  const auto quantity = [](int label, double value) { return labelled(label, FormatNumberTrimmed(value)); };
  const auto time = [](int label, TimeValue value) { return labelled(label, FormatDateTime(value)); };

  add({Text::SymbolName, {codeAndName(order)}, inBold}, labelled(Text::Currency, order.Currency));
  add(labelled(Text::Price, page.price(order.Price)), labelled(Text::FillPrice, page.price(order.ExecutedPrice)));
  add(quantity(Text::OrderQty, order.OrderQty), quantity(Text::FillQty, order.CumQty));
  add(quantity(Text::DayOrderQty, order.DayOrderQty), quantity(Text::DayFillQty, order.DayCumQty));
  add(quantity(Text::LeaveQty, order.LeaveQty),
      labelled(Text::TotalFees, totalFees ? FormatAmount(*totalFees) : textOf(Text::NotAvailable)));
  add(worthOf(order, page.zone()), labelled(Text::NetAmount, FormatAmount(order.NetAmt)));
  add(labelled(Text::OrderType, typeText(order, page.zone())),
      labelled(Text::Channel, FormatOrderChannel(order.Channel)));
  if (page.zone().isHongKong()) {
    add(labelled(Text::AllOrNothing, order.FormatAllOrNothing()), labelled(Text::BrokerId, order.BrokerID));
    add(labelled(Text::TimeInForce, order.FormatTimeInForce()), time(Text::InputDateTime, order.InputDateTime));
    add(labelled(Text::GreyOrder, order.FormatGreyOrder()), time(Text::QueueDateTime, order.QueuedDateTime));
  } else {
    add(labelled(Text::StopPrice, page.price(order.TriggerPx)), labelled(Text::Session, order.FormatTradingSession()));
    add(labelled(Text::AllOrNone, order.FormatAllOrNothing()), time(Text::InputDateTime, order.InputDateTime));
    add(labelled(Text::TimeInForce, order.FormatTimeInForce()), time(Text::QueueDateTime, order.QueuedDateTime));
  }
  if (flagAt(order.StatusFlag, IsAutomated)) {
    add(quantity(Text::BuySpread, order.BSpd), quantity(Text::SellSpread, order.SSpd));
    add(labelled(Text::PartialFill, order.FormatPartialFill()), loopOf(order));
  }
  return fields;
}

std::vector<LabelValueRow> orderInstructions(const OrderPage& page) {
  const COrders& order = page.order();
  std::vector rows{labelled(Text::Remark, order.Remark), labelled(Text::RejectReason, rejectReasonOf(order))};
  if (page.zone().isHongKong()) rows.push_back(labelled(Text::TriggerCondition, triggerConditionText(order)));
  rows.push_back(labelled(Text::OcoParameters, ocoParametersText(order)));
  return rows;
}
