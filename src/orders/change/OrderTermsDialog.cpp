#include "orders/change/OrderTermsDialog.h"

#include <QGridLayout>
#include <QLabel>

#include <cmath>

#include "controls/edit/CFloatEdit.h"
#include "core/Format.h"
#include "model/LotMath.h"
#include "model/Meanings.h"
#include "model/ModelHost.h"
#include "model/records/COrders.h"
#include "model/records/CSymbol.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/OrderLookups.h"
#include "orders/pad/PadControls.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"

namespace {
constexpr int kTermFieldWidth = 68;

// For a fraction of a share, the field shows all decimals.
int decimalsOf(double quantity) { return int(FormatNumberTrimmed(quantity).section(u'.', 1).size()); }
}  // namespace

OrderTermsDialog::OrderTermsDialog(COrders& order, const OrderChange& change, int priceDecimals, bool mayIncrease)
    : OrderDialog(order, change.what == OrderChange::Cancel ? Text::CancelOrderTitle : Text::ModifyOrderTitle),
      priceDecimals_(priceDecimals),
      mayIncrease_(mayIncrease) {
  addSizes(zoneOf(order).profileKey("Order Modify"), QStringLiteral("%1-Grid Size"));
  setWidths({253, 331, 430});
  if (change.what == OrderChange::Cancel) {
    showAsCancellation();
    return;
  }
  form_->setVerticalSpacing(3);
  form_->setColumnStretch(0, 2);
  form_->setColumnStretch(1, 3);
  price_ = addRow(&Terms::price, textOf(Text::OrderPrice), Text::NewPrice, priceDecimals, ticks());
  const int quantityDecimals = decimalsOf(order.OrderQty);
  quantity_ = addRow(&Terms::quantity, textOf(Text::OrderQty), Text::NewQuantity, quantityDecimals,
                     [this](double quantity, bool up) { return StepQuantity(quantity, up); });
  if (quantityDecimals == 0) quantity_->setPointAddsZeros();
}

// Adds a row with the order's value at the left and the field for the new one at the right, each below its name.
StepField* OrderTermsDialog::addRow(Term term, const QString& now, int wanted, int decimals, StepField::Step step) {
  auto* value = new QLabel;
  pad::styleValue(*value, QFont::Medium, Qt::AlignLeft);
  auto* field = new StepField(decimals, std::move(step), kTermFieldWidth);
  field->setValue(termsToCome().*term);
  const QString meaning = meaningOf(wanted);
  field->setAccessibleCaption(textOf(wanted));
  field->setZone(zoneOf(order_));
  const int row = 2 * int(rows_.size());
  if (row > 0) form_->setRowMinimumHeight(row, look::kSizes[0].row);  // a name stands closer to its own value
  auto *nameOfNow = new QLabel(now), *nameOfWanted = new QLabel(textOf(wanted));
  form_->addWidget(nameOfNow, row, 0, Qt::AlignBottom);
  form_->addWidget(value, row + 1, 0);
  form_->addWidget(nameOfWanted, row, 1, Qt::AlignBottom);
  form_->addWidget(field, row + 1, 1);
  for (QWidget* widget : std::initializer_list<QWidget*>{nameOfWanted, &field->edit()}) widget->setToolTip(meaning);
  // A click beside the field moves the keyboard to it. Otherwise, the next digits would go to the field before.
  for (QLabel* beside : {nameOfNow, value, nameOfWanted}) {
    beside->setFocusPolicy(Qt::ClickFocus);
    beside->setFocusProxy(field);
  }
  rows_.push_back({term, value, field, decimals, field->value()});
  return field;
}

void OrderTermsDialog::addOtherLegRows(StepField::Step priceStep) {
  const auto name = [](int id) -> QString { return QStringLiteral("OCO ") + textOf(id); };
  ocoTriggerPrice_ =
      addRow(&Terms::ocoTriggerPrice, name(Text::TriggerPrice), Text::OcoNewPriceLabel, priceDecimals_, ticks());
  ocoPrice_ = addRow(&Terms::ocoPrice, name(Text::Price), Text::OcoNewPrice, priceDecimals_, std::move(priceStep));
}

void OrderTermsDialog::begin(const OrderChange& change) {
  finish();
  if (!isCancellation()) propose(change);
}

void OrderTermsDialog::propose(const OrderChange& change) {
  const bool isPrice = change.what == OrderChange::Price;
  if (isPrice && !isPriceChangeable(order_)) return;  // a price typed now must not land in the quantity
  openedFor_ = isPrice ? price_ : quantity_;
  const double value = isPrice ? change.price : change.quantity;
  if (value == 0) return openedFor_->select();
  openedFor_->setValue(value);
}

OrderTermsDialog::Terms OrderTermsDialog::terms() const {
  return {order_.Price, order_.OrderQty, order_.TriggerPx, order_.OCOTrigPx, order_.OCOPx};
}

OrderTermsDialog::Terms OrderTermsDialog::termsToCome() const {
  const auto toCome = [this](const char* name, double now) { return valueToCome(order_, name, now); };
  return {toCome("Price", order_.Price), toCome("Qty", order_.OrderQty), toCome("TriggerPx", order_.TriggerPx),
          toCome("OCOTrigPx", order_.OCOTrigPx), toCome("OCOPx", order_.OCOPx)};
}

// The order's terms with what the user has changed. A field may show a price with fewer decimals than the order has:
// that is no change.
OrderTermsDialog::Terms OrderTermsDialog::wanted() const {
  Terms terms = this->terms();
  for (const Row& row : rows_)
    if (row.wanted->value() != RoundToDecimals(terms.*row.term, row.decimals)) terms.*row.term = row.wanted->value();
  return terms;
}

void OrderTermsDialog::FillFromOrder() {
  showFacts(facts());
  const Terms now = terms();
  for (const Row& row : rows_)
    row.now->setText(row.term == &Terms::quantity ? FormatNumberTrimmed(now.quantity)
                                                  : FormatNumber(now.*row.term, row.decimals, true));
  if (isCancellation()) return;
  followOrder();
  // While the order allows no change, "Confirm" is disabled, but the fields still take what is typed.
  if (isPossible()) LockPriceFields(!isPriceChangeable(order_));
}

// Updates fields that the user has not changed: a stop may have set a new price, and the old one must not be sent.
void OrderTermsDialog::followOrder() {
  const Terms terms = termsToCome();
  for (Row& row : rows_) {
    const double offered = std::exchange(row.offered, RoundToDecimals(terms.*row.term, row.decimals));
    if (row.wanted->value() != offered || row.offered == offered) continue;
    row.wanted->setValue(row.offered);
    if (hasKeyboard(row.wanted->edit())) row.wanted->edit().selectAll();
  }
}

void OrderTermsDialog::LockPriceFields(bool locked) {
  for (const Row& row : rows_)
    if (row.wanted != quantity_) row.wanted->setEditable(!locked);
}

std::vector<OrderFact> OrderTermsDialog::facts() const {
  std::vector<OrderFact> facts{{Text::OrderNo, order_.OrderNo},
                               {Text::OrderType, typeName()},
                               {Text::Symbol, order_.Symbol, true},
                               {Text::SymbolName, symbolNameOf(order_), true}};
  if (isStopOrder(order_.OrdType))
    facts.push_back({Text::StopPrice, FormatNumber(order_.TriggerPx, priceDecimals_, true), true});
  if (isCancellation()) {
    facts.push_back({Text::OrderPrice, FormatNumber(order_.Price, priceDecimals_, true), true});
    facts.push_back({Text::OrderQty, FormatNumberTrimmed(order_.OrderQty), true});
  }
  facts.push_back({Text::FillQty, FormatNumberTrimmed(order_.CumQty)});
  facts.push_back({Text::LeaveQty, FormatNumberTrimmed(order_.LeaveQty)});
  return facts;
}

bool OrderTermsDialog::isPossible() const { return isCancellation() ? order_.CanCancel : order_.CanModify; }

void OrderTermsDialog::OnConfirm() {
  if (isCancellation()) return send(cancelRequest(order_));
  if (const Terms terms = wanted(); isFaultless(terms)) send(makeRequest(terms));
}

bool OrderTermsDialog::isFaultless(const Terms& wanted) {
  const Terms now = terms();
  const bool changes =  // not only the prices of the other leg
      wanted.price != now.price || wanted.quantity != now.quantity || wanted.triggerPrice != now.triggerPrice;
  return passes({
             {wanted == termsToCome(), Text::PriceAndQuantityUnchanged, openedFor_},
             {changes && wanted.quantity < order_.CumQty, Text::QuantityBelowExecuted, quantity_},
             {changes && wanted.quantity <= 0, Text::FillInQuantity, quantity_},
             {changes && wanted.price <= 0 && isPriceRequired(order_), Text::FillInPrice, price_},
             {wanted.quantity > now.quantity && !mayIncrease_, Text::CannotIncreaseQuantity, quantity_},
         }) &&
         hasValidPricesAndLots(wanted);
}

bool OrderTermsDialog::isOnTick(double price) const {
  const CSymbol* symbol = symbolOf(order_);
  return price > 0 && symbol && symbol->IsOnTick(price);
}

bool OrderTermsDialog::isInLots(double quantity) const {
  const int lot = lotSizeOf(order_);
  return quantity == order_.OrderQty || (lot > 0 && isWholeLots(quantity, lot));
}

OrderTermsDialog::OtherLegTexts OrderTermsDialog::otherLegTexts(const Terms& wanted) const {
  if (wanted.ocoPrice == order_.OCOPx && wanted.ocoTriggerPrice == order_.OCOTrigPx) return {};
  return {fixedText(wanted.ocoPrice, priceDecimals_), fixedText(wanted.ocoTriggerPrice, priceDecimals_)};
}

double OrderTermsDialog::StepQuantity(double quantity, bool up) const {
  const int lot = lotSizeOf(order_);
  const double now = std::trunc(quantity);
  if (lot <= 0 || (!up && now <= 0)) return quantity;
  const double next = up ? lotUp(now, lot) : now - lot;
  const bool isAllowed = up ? next <= order_.OrderQty || mayIncrease_ : next > 0 && next >= order_.CumQty;
  // A quantity above the limit steps back to the limit.
  return isAllowed ? next : up ? std::min(quantity, std::max(order_.OrderQty, order_.CumQty)) : quantity;
}
