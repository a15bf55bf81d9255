#include "orders/ai/AIOrderColumns.h"

#include "controls/grid/GridTraits.h"
#include "controls/grid/orders/OrderTraits.h"
#include "core/Format.h"
#include "model/records/AIOrderRecord.h"
#include "model/records/CSymbol.h"
#include "orders/ai/AIOrderTexts.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"

std::vector<ColumnSpec<AIOrderRecord>> aiOrderColumns() {
  namespace C = AIOrderColumn;
  using R = AIOrderRecord;
  constexpr auto left = Qt::AlignLeft, right = Qt::AlignRight, centre = Qt::AlignHCenter;
  const auto number = [](double R::*value, int decimals) {
    return [=](const R& order) { return FormatNumber(order.*value, decimals, true); };
  };
  const auto name = [](InstrumentKey (*instrumentOf)(const R&)) {
    return [=](const R& order) {
      const InstrumentKey instrument = instrumentOf(order);
      return instrument.loaded() ? instrument.loaded()->GetName() : instrument.code;
    };
  };
  const CGridColumnAIOrderUpDownBtnTrail down{false}, up{true};
  const CGridColumnTraitNum figure;
  return {
      {.id = C::Copy,
       .title = QStringLiteral(".."),
       .width = 26,
       .align = centre,
       .trait = CGridColumnButtonTrail{},
       .tip = Text::CopyOrder},
      {C::Symbol, Text::Symbol, 70, left, &R::Symbol, CGridColumnOrderSymbolTrail{}},
      {C::SymbolName, Text::SymbolName, 130, left, name(triggerOf)},
      {C::PricesDown, Text::TriggerDown, 30, centre, {}, down},
      {C::Bid, Text::Bid, 70, right, number(&R::BidPx, 3), figure},
      {C::Ask, Text::Ask, 70, right, number(&R::AskPx, 3), figure},
      {C::PricesUp, Text::TriggerUp, 30, centre, {}, up},
      {C::ActionSymbol, Text::ActionSymbol, 92, left, &R::ActionSymbol, CGridColumnOrderSymbolTrail{}},
      {C::ActionSymbolName, Text::ActionSymbolName, 130, left, name(actionOf)},
      {C::Side, Text::Side, 60, centre, aiSideText, CGridColumnAIOrderSideTrait{}},
      {C::ActionPriceDown, Text::TriggerDown, 30, centre, {}, down},
      {C::ActionPrice, Text::Price, 70, right, number(&R::ActionPx, 3), figure},
      {C::ActionPriceUp, Text::TriggerUp, 30, centre, {}, up},
      {C::Quantity, Text::Qty, 80, right, number(&R::ActionQty, 0), figure},
      {C::OrderType, Text::OrderType, 74, left, [](const R& order) { return orderTypeName(order.ActionOrdType); }},
      {C::Cancel, Text::CancelOrderButton, 50, centre, {}, CGridColumnAIOrder_X_BtnTrail{}},
      {C::Status, Text::AlertStatus, 75, left, aiStatusText},
      {C::RefNo, Text::RefNo, 64, left, &R::AIRefNo, figure},
      {C::Release, Text::ReleaseButton, 58, centre, {}, CGridColumnAIOrderReleaseBtnTrail{}},
  };
}
