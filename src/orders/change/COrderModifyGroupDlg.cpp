#include "orders/change/COrderModifyGroupDlg.h"

#include <QGridLayout>
#include <QLabel>

#include <cmath>

#include "controls/grid/orders/OrderTraits.h"
#include "core/Format.h"
#include "model/LotMath.h"
#include "model/records/CombinedOrder.h"
#include "model/records/WholeOrder.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/OrderLookups.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormZoom.h"

namespace {
constexpr int kPartsShown = 8, kPartsWidth = 546;
}  // namespace

COrderModifyGroupDlg::COrderModifyGroupDlg(COrders& order, const OrderChange& change)
    : OrderDialog(order, change.what == OrderChange::Cancel ? Text::CancelOrderTitle : Text::ModifyOrderTitle),
      what_(change.what),
      parts_(new RecordGrid<Part>(this)) {
  setWidths({kPartsWidth, zoomedWidth(kPartsWidth, 1), zoomedWidth(kPartsWidth, 2)});
  addSizes(QStringLiteral("%1-Grid Size"), Zone::HongKong.profileKey("Order Modify Group"));
  if (what_ == OrderChange::Cancel) showAsCancellation();
  addParts();
  FillFromOrder();
  if (what_ != OrderChange::Cancel) addField(change);
  finish();
  if (field_ && field_->isEditable() && change.price == 0) field_->select();
}

void COrderModifyGroupDlg::addParts() {
  constexpr auto kRight = Qt::AlignRight;
  const auto bold = [](const Part& part, CellLook& cell) {
    if (!part.order) cell.weight = QFont::Bold;
  };
  const auto status = [bold](const Part& part, CellLook& cell) {
    part.order ? CGridColumnTraitOrderStatus()(*part.order, cell) : bold(part, cell);
  };
  const auto count = [](double Part::*quantity) {
    return [quantity](const Part& part) { return FormatNumberTrimmed(part.*quantity); };
  };
  parts_->setColumns(
      {{.id = 0,
        .title = Text::Status,
        .width = 100,
        .text =
            [](const Part& p) { return p.order ? FormatStatusText(p.order->GetStatusDisplay()) : textOf(Text::Total); },
        .trait = status},
       {.id = 1, .title = Text::OrderQty, .width = 90, .align = kRight, .text = count(&Part::quantity), .trait = bold},
       {.id = 2,
        .title = Text::OrderPrice,
        .width = 80,
        .align = kRight,
        .text = [](const Part& p) { return p.order ? FormatNumber(p.order->Price, 3, true) : QString(); }},
       {.id = 3, .title = Text::FillQty, .width = 90, .align = kRight, .text = count(&Part::filled), .trait = bold},
       {.id = 4, .title = Text::LeaveQty, .width = 90, .align = kRight, .text = count(&Part::left), .trait = bold},
       {.id = 5, .title = Text::OrderNo, .width = 70, .align = kRight, .text = [](const Part& p) {
          return p.order ? p.order->OrderNo : QString();
        }}});
  parts_->setRowColours(
      [face = order_.IsBuy ? look::kBuy : look::kSell](const Part& part) { return part.order ? face : look::kPaper; });
  parts_->setHeaderSorting(false);
  parts_->setFocusPolicy(Qt::NoFocus);
  parts_->setSelectionMode(QAbstractItemView::NoSelection);
  parts_->setMinimumHeight(kPartsShown * look::kSizes[0].row);
  form_->addWidget(parts_, 0, 0, 1, 2);
  form_->setColumnStretch(0, 1);
}

void COrderModifyGroupDlg::addField(const OrderChange& change) {
  const bool isPrice = what_ == OrderChange::Price;
  field_ = new StepField(isPrice ? 3 : 0, [this](double value, bool up) { return stepped(value, up); });
  const int caption = isPrice ? Text::NewPrice : Text::NewQuantity;
  field_->setAccessibleCaption(textOf(caption));
  form_->addWidget(texts.caption(new QLabel, caption), 1, 0, Qt::AlignRight);
  form_->addWidget(field_, 1, 1);
  if (isPrice) {
    field_->setValue(change.price != 0 && isPriceChangeable(order_) ? change.price : priceToCome());
    field_->setEditable(order_.OrdType != u"AO");
  } else {
    field_->setValue(change.quantity != 0 ? change.quantity : order_.OrderQty);
  }
}

double COrderModifyGroupDlg::priceToCome() const { return valueToCome(order_, "Price", order_.Price); }

void COrderModifyGroupDlg::FillFromOrder() {
  showFacts({{Text::OrderNo, order_.OrderNo},
             {Text::OrderType, orderTypeName(order_.OrdType)},
             {Text::Symbol, order_.Symbol, true},
             {Text::SymbolName, symbolNameOf(order_), true}});
  std::vector<Part> parts;
  if (const CombinedOrder* group = theModel().orders.GetOrderGroup(order_))
    for (const COrders* part : group->Children) parts.push_back({part, part->OrderQty, part->CumQty, part->LeaveQty});
  std::sort(parts.begin(), parts.end(),
            [](const Part& a, const Part& b) { return a.order->OrderNo.toLongLong() < b.order->OrderNo.toLongLong(); });
  parts.push_back({nullptr, order_.OrderQty, order_.CumQty, order_.LeaveQty});
  parts_->setValues(std::move(parts));
}

bool COrderModifyGroupDlg::isPossible() const {
  return isAllowed(order_, what_ == OrderChange::Cancel ? &COrders::CanCancel : &COrders::CanModify);
}

void COrderModifyGroupDlg::OnConfirm() {
  if (!field_) return send(cancelRequest(order_));
  const double wanted = field_->value();
  if (const int fault = faultOf(wanted)) return refuse(fault, field_);
  if (what_ == OrderChange::Quantity) return send(quantityRequests(order_, wanted));
  send(modifyRequest(order_, {.price = wanted}));
}

int COrderModifyGroupDlg::faultOf(double wanted) const {
  const CSymbol* instrument = symbolOf(order_);
  if (what_ == OrderChange::Price) {
    if (wanted == priceToCome()) return Text::PriceAndQuantityUnchanged;
    if (wanted <= 0 && isPriceRequired(order_)) return Text::FillInPrice;
    const bool isValid = wanted == 0 || (instrument && instrument->IsOnTick(wanted));
    return isValid || order_.OrdType == u"AO" ? 0 : Text::PriceNotOnSpread;
  }
  if (wanted == order_.OrderQty) return Text::PriceAndQuantityUnchanged;
  if (wanted < 1) return Text::FillInQuantity;
  if (wanted < order_.CumQty) return Text::QuantityBelowExecuted;
  if (wanted > order_.OrderQty && !mayIncreaseQuantity()) return Text::CannotIncreaseQuantity;
  return instrument && instrument->LotSize > 0 && isWholeLots(wanted, instrument->LotSize) ? 0 : Text::NotWholeLots;
}

double COrderModifyGroupDlg::stepped(double value, bool up) const {
  if (what_ == OrderChange::Price) return steppedPrice(symbolOf(order_), value, up);
  const int lot = lotSizeOf(order_);
  if (lot <= 0) return value;
  const double now = std::trunc(value);
  if (up) return lotUp(now, lot);
  return now - lot >= std::max(1.0, order_.CumQty) ? now - lot : now;
}
