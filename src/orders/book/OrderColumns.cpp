#include "orders/book/OrderColumns.h"

#include "controls/grid/GridTraits.h"
#include "controls/grid/orders/OrderTraits.h"
#include "core/Format.h"
#include "orders/change/OrderLookups.h"
#include "orders/detail/OrderConditions.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/requests/RequestOutcome.h"

namespace {

constexpr auto kLeft = Qt::AlignLeft, kRight = Qt::AlignRight, kCentre = Qt::AlignHCenter;

// Bold: the price is what the eye looks for first.
struct PriceTrait {
  static constexpr SortAs sort = SortAs::Number;
  void operator()(const COrders&, CellLook& cell) const {
    NumberTrait::quietZero(cell);
    cell.weight = QFont::Bold;
  }
};

QString greyMarketBroker(const COrders& order) {
  const CGreyMktBroker* broker = theModel().system.GetGreyMarketBroker(order.GMBrk);
  return broker ? broker->GetName(theApp().GetLanguage()) : textOf(Text::GreyNotAvailable);
}

QString nothing(const COrders&) { return {}; }
QString price(const COrders& order, double value) { return FormatNumber(value, zoneOf(order).priceDecimals(), true); }

struct Column {
  ColumnSpec<COrders> inList;
  QString (*text)(const COrders&);
};

const std::vector<Column>& table() {
  using namespace OrderColumn;
  using O = COrders;
  const CGridColumnTraitOrders text, number{SortAs::Number};
  const auto time = [](int id) { return CGridColumnTraitOrdersDateTime{id}; };
  static const std::vector<Column> columns = {
      {{.id = Copy,
        .title = QStringLiteral(".."),
        .width = 26,
        .trait = CGridColumnButtonTrail{},
        .tip = Text::CopyOrder},
       nothing},
      {{Status, Text::Status, 100, kLeft, {}, CGridColumnTraitOrderStatus{}},
       [](const O& o) { return FormatStatusText(o.GetStatusDisplay()); }},
      {{Side, Text::BuySell, 70, kCentre, {}, CGridColumnTraitOrderSide{}}, [](const O& o) { return o.FormatSide(); }},
      {{Symbol, Text::Symbol, 75, kLeft, {}, text}, [](const O& o) { return o.Symbol; }},
      {{SymbolName, Text::SymbolName, 130, kLeft, {}, text}, symbolNameOf},
      {{PriceDown, Text::TriggerDown, 28, kRight, {}, CGridColumnOrderUpDownBtnTrail{false}}, nothing},
      {{Price, Text::OrderPrice, 76, kRight, {}, PriceTrait{}}, [](const O& o) { return price(o, o.Price); }},
      {{PriceUp, Text::TriggerUp, 28, kRight, {}, CGridColumnOrderUpDownBtnTrail{true}}, nothing},
      {{Quantity, Text::OrderQty, 72, kRight, {}, number}, [](const O& o) { return FormatNumberTrimmed(o.OrderQty); }},
      {{Cancel, Text::CancelOrderButton, 52, kCentre, {}, CGridColumnOrder_X_BtnTrail{}}, nothing},
      {{FillQuantity, Text::FillQty, 70, kRight, {}, number}, [](const O& o) { return FormatNumberTrimmed(o.CumQty); }},
      {{LeaveQuantity, Text::LeaveQty, 70, kRight, {}, number},
       [](const O& o) { return FormatNumberTrimmed(o.LeaveQty); }},
      {{OrderType, Text::OrderType, 74, kLeft, {}, text}, [](const O& o) { return orderTypeName(o.OrdType); }},
      {{FillPrice, Text::FillPrice, 70, kRight, {}, number}, [](const O& o) { return price(o, o.ExecutedPrice); }},
      {{NetAmount, Text::NetAmount, 80, kRight, {}, number}, [](const O& o) { return FormatAmount(o.NetAmt); }},
      {{OrderNo, Text::OrderNo, 80, kRight, {}, text}, [](const O& o) { return o.OrderNo; }},
      {{Currency, Text::Currency, 62, kLeft, {}, text}, [](const O& o) { return o.Currency; }},
      {{TriggerTarget, Text::TriggerTarget, 94, kLeft, {}, text}, [](const O& o) { return o.TriggerSymbol; }},
      {{TriggerPrice, Text::TriggerPrice, 84, kRight, {}, number},
       [](const O& o) { return o.TriggerPx > 0 ? price(o, o.TriggerPx) : QString(); }},
      {{TriggerCondition, Text::TriggerCondition, 144, kLeft, {}, text},
       // FormatTriggerCondition does not know timed orders and icebergs.
       [](const O& o) { return o.InstructionPre.isEmpty() ? o.FormatTriggerCondition() : triggerConditionText(o); }},
      {{TimeInForce, Text::TimeInForce, 88, kLeft, {}, text}, [](const O& o) { return o.TimeInForce; }},
      {{RejectReason, Text::RejectReason, 200, kLeft, {}, text}, rejectReasonOf},
      {{Broker, Text::BrokerId, 64, kLeft, {}, text}, [](const O& o) { return o.BrokerID; }},
      {{Channel, Text::Channel, 60, kLeft, {}, text}, [](const O& o) { return FormatOrderChannel(o.Channel); }},
      {{Exchange, Text::Exchange, 64, kLeft, {}, text}, [](const O& o) { return o.Exchange; }},
      {{OrderDate, Text::OrderDateTime, 104, kLeft, {}, time(OrderDate)},
       [](const O& o) { return FormatDate(o.OrderDateTime); }},
      {{InputTime, Text::InputDateTime, 124, kLeft, {}, time(InputTime)},
       [](const O& o) { return FormatDateTime(o.InputDateTime); }},
      {{ExpiryDate, Text::ExpiryDate, 80, kLeft, {}, time(ExpiryDate)},
       [](const O& o) { return FormatDate(o.ExpiryDate); }},
      {{LastFillTime, Text::LastExecutedTime, 120, kLeft, {}, time(LastFillTime)},
       [](const O& o) { return FormatTime(o.LastFillDT); }},
      {{GreyMarket, Text::GreyMkt, 64, kLeft, {}, text}, greyMarketBroker},
      {{CashAmount, Text::CashOrderAmt, 104, kRight, {}, number},
       [](const O& o) { return FormatAmount(o.CashOrderQty); }},
  };
  return columns;
}

const Column* find(int id) {
  const auto found = std::ranges::find(table(), id, [](const Column& column) { return column.inList.id; });
  return found == table().end() ? nullptr : &*found;
}

}  // namespace

std::vector<ColumnSpec<COrders>> orderColumns(const std::vector<int>& ids, int userLevel) {
  std::vector<ColumnSpec<COrders>> specs;
  for (const int id : ids) {
    specs.push_back(find(id)->inList);
    if (id == OrderColumn::FillQuantity && userLevel == 2)
      specs.back().trait = CGridColumnTraitNum{.positive = look::kSellText, .positiveGround = look::kNotice};
  }
  return specs;
}

QString orderText(int column, const COrders& order) {
  const Column* found = find(column);
  return found ? found->text(order) : QString();
}

QString orderAndPrice(const COrders& order) {
  return orderInWords(order.IsBuy, order.Symbol, order.OrderQty) + QStringLiteral(" @ ") +
         orderText(OrderColumn::Price, order);
}
