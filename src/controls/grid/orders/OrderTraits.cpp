#include "controls/grid/orders/OrderTraits.h"

#include "controls/grid/GridTraits.h"
#include "model/records/AIOrderRecord.h"
#include "model/records/COrders.h"
#include "model/records/WholeOrder.h"
#include "model/storages/CMainStorage.h"
#include "resources/icons/ResourceIcons.h"

namespace {

using look::Icon;

const QColor kUpSign{0, 192, 0}, kDownSign{255, 0, 0}, kReleaseSign{255, 150, 0};

void sideCell(CellLook& cell, bool buy, bool keepsColours) {
  const bool dark = cell.selected && !keepsColours;
  cell.ground = !dark ? look::kPaper : buy ? look::kBuy : look::kSell;
  cell.ink = dark ? look::kInk : buy ? look::kBuyText : look::kSellText;
  cell.weight = QFont::Bold;
  cell.keepsColours = true;
}

void buttonCell(CellLook& cell, Icon icon, const QColor& ink, bool usable) {
  cell.kind = CellLook::Kind::Button;
  cell.face = look::kWindow;
  cell.icon = icon;
  cell.iconInk = ink;
  cell.usable = usable;
}

void stepCell(CellLook& cell, bool up, bool usable) {
  buttonCell(cell, up ? Icon::Up : Icon::Down, up ? kUpSign : kDownSign, usable && !cell.locked);
}

}  // namespace

void CGridColumnTraitOrders::operator()(const COrders&, CellLook& cell) const {
  if (sort == SortAs::Number) NumberTrait::quietZero(cell);
  if (text.isValid()) cell.ink = text;
  if (background.isValid()) cell.ground = background;
}

double CGridColumnTraitOrdersDateTime::key(const COrders& order) const {
  switch (id) {
    case 28:
      return order.OrderDateTime;
    case 29:
      return order.InputDateTime;
    case 30:
      return order.ExpiryDate;
    case 31:
      return order.LastFillDT;
    default:
      return 0;
  }
}

void CGridColumnTraitOrderStatus::operator()(const COrders& order, CellLook& cell) const {
  const bool isNextOpen = orderStatusFamily(order.Status) == OrderStatusFamily::Held && !order.IsHeld();
  cell.ground = QColor(order.StatusBackColor);
  cell.icon = isNextOpen ? Icon::Waiting : resourceShape(kOrderStatusIcons[order.StatusIconIndex]);
  cell.weight = QFont::Medium;
  cell.keepsColours = true;
}

double CGridColumnTraitOrderSide::key(const COrders& order) const { return order.IsBuy; }
void CGridColumnTraitOrderSide::operator()(const COrders& order, CellLook& cell) const {
  sideCell(cell, order.IsBuy, keepsColours);
}
void CGridColumnAIOrderSideTrait::operator()(const AIOrderRecord& order, CellLook& cell) const {
  sideCell(cell, order.ActionSide == u"B", keepsColours);
}

// The whole column is white, since red can't be read on another ground.
void CGridColumnOrderOrderNoTrail::operator()(const COrders& order, CellLook& cell) const {
  cell.ground = look::kPaper;
  cell.keepsColours = true;
  if (order.IsBuy) return;
  cell.ink = look::kSellText;
  cell.weight = QFont::Bold;
}

void CGridColumnOrderUpDownBtnTrail::operator()(const COrders& order, CellLook& cell) const {
  const CMainStorage* model = CMainStorage::instance();
  const auto* type = model ? model->system.GetOrderType(order.GetDisplayOrdType(), order.Exchange) : nullptr;
  stepCell(cell, up, order.CanModifyPrice(type));
}
void CGridColumnOrder_X_BtnTrail::operator()(const COrders& order, CellLook& cell) const {
  buttonCell(cell, Icon::Cancel, look::kInk, isAllowed(order, &COrders::CanCancel));
}
void CGridColumnAIOrderUpDownBtnTrail::operator()(const AIOrderRecord& order, CellLook& cell) const {
  stepCell(cell, up, order.CanAdjustPrice);
}
void CGridColumnAIOrder_X_BtnTrail::operator()(const AIOrderRecord& order, CellLook& cell) const {
  buttonCell(cell, Icon::Cancel, look::kInk, order.CanCancel && !cell.locked);
}
void CGridColumnAIOrderReleaseBtnTrail::operator()(const AIOrderRecord& order, CellLook& cell) const {
  buttonCell(cell, Icon::Release, kReleaseSign, order.IsWorking);
}
