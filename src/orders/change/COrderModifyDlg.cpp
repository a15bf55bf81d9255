#include "orders/change/COrderModifyDlg.h"

#include <QGridLayout>
#include <QLabel>

#include <cmath>

#include "core/Format.h"
#include "model/LotMath.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/OrderLookups.h"
#include "orders/pad/BoundKeys.h"
#include "orders/ticket/OrderTypes.h"
#include "orders/pad/PadParts.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kFieldWidth = 68;

struct Index {
  const char* code;
  int name;
};
constexpr Index kIndices[] = {{"HSI", Text::Hsi}, {"HSCEI", Text::Hscei}, {"HSTECH", Text::Hstech}};

const Index* indexOf(const QString& code) {
  const auto found = std::find_if(std::begin(kIndices), std::end(kIndices),
                                  [&](const Index& index) { return code == QLatin1String(index.code); });
  return found == std::end(kIndices) ? nullptr : found;
}

TriggerTarget targetOf(const COrders& order) {
  if (order.TriggerSymbol.isEmpty() || order.TriggerSymbol == order.Symbol) return TriggerTarget::SameSymbol;
  return indexOf(order.TriggerSymbol) ? TriggerTarget::Index : TriggerTarget::OtherSymbol;
}

}  // namespace

COrderModifyDlg::COrderModifyDlg(COrders& order, const OrderChange& change)
    : OrderDialog(order, change.what == OrderChange::Cancel ? Text::CancelOrderTitle : Text::ModifyOrderTitle),
      allows_(change.what == OrderChange::Cancel ? &COrders::CanCancel : &COrders::CanModify),
      target_(targetOf(order)),
      triggerDecimals_(target_ == TriggerTarget::Index ? 0 : 3),
      mayIncrease_(mayIncreaseQuantity()) {
  addSizes(Zone::HongKong.profileKey("Order Modify"), QStringLiteral("%1-Grid Size"));
  setWidths({253, 331, 430});
  if (change.what != OrderChange::Cancel) layOut();
  finish();
  if (change.what != OrderChange::Cancel) propose(change);
}

void COrderModifyDlg::layOut() {
  const auto text = [](int id) { return theApp().GetText(id); };
  form_->setVerticalSpacing(3);
  form_->setColumnStretch(0, 2);
  form_->setColumnStretch(1, 3);
  price_ = addRow(&Terms::price, text(Text::OrderPrice), Text::NewPrice, 3, ticks());
  quantity_ = addRow(&Terms::quantity, text(Text::OrderQty), Text::NewQuantity, 0,
                     [this](double quantity, bool up) { return StepQuantity(quantity, up); });
  quantity_->setPointAddsZeros();
  if (order_.HasTrigger()) {
    StepField::Step step;
    if (target_ != TriggerTarget::Index)
      step = [this](double price, bool up) { return steppedPrice(triggerSymbol(), price, up); };
    triggerPrice_ = addRow(&Terms::triggerPrice, text(Text::TriggerPrice), Text::NewTriggerPx, triggerDecimals_, step);
  }
  if (!order_.IsOcoPending()) return;
  ocoTriggerPrice_ = addRow(&Terms::ocoTriggerPrice, QStringLiteral("OCO ") + text(Text::TriggerPrice),
                            Text::OcoNewPriceLabel, 3, ticks());
  ocoPrice_ = addRow(&Terms::ocoPrice, QStringLiteral("OCO ") + text(Text::Price), Text::OcoNewPrice, 3, {});
  ocoPrice_->setEditable(false);
  connect(ocoTriggerPrice_, &StepField::valueChanged, this, &COrderModifyDlg::OnOcoTriggerChanged);
}

// One price for the user: the order goes to it when the market has reached it.
void COrderModifyDlg::OnOcoTriggerChanged() { ocoPrice_->setValue(ocoTriggerPrice_->value()); }

// What is stands at the left, what is to be at the right, each under its name.
StepField* COrderModifyDlg::addRow(Term term, const QString& now, int wanted, int decimals, StepField::Step step) {
  auto* value = new QLabel;
  pad::styleValue(*value, QFont::Medium, Qt::AlignLeft);
  auto* field = new StepField(decimals, std::move(step), kFieldWidth);
  field->setValue(terms().*term);
  field->setAccessibleCaption(theApp().GetText(wanted));
  const int row = 2 * int(rows_.size());
  if (row > 0) form_->setRowMinimumHeight(row, look::kSizes[0].row);  // a name stands nearer to what it names
  form_->addWidget(new QLabel(now), row, 0, Qt::AlignBottom);
  form_->addWidget(value, row + 1, 0);
  form_->addWidget(new QLabel(theApp().GetText(wanted)), row, 1, Qt::AlignBottom);
  form_->addWidget(field, row + 1, 1);
  rows_.push_back({term, value, field, decimals});
  return field;
}

void COrderModifyDlg::propose(const OrderChange& change) {
  const bool isPrice = change.what == OrderChange::Price && isPriceChangeable(order_);
  StepField* field = isPrice ? price_ : quantity_;
  const double value = change.what == OrderChange::Price ? change.price : change.quantity;
  if (isPrice == (change.what == OrderChange::Price) && value != 0) {
    field->setValue(value);
    focusConfirm();
  } else {
    field->select();
  }
}

COrderModifyDlg::Terms COrderModifyDlg::terms() const {
  return {order_.Price, order_.OrderQty, order_.TriggerPx, order_.OCOTrigPx, order_.OCOPx};
}

// A field may show fewer decimals than the order has, which is no change.
COrderModifyDlg::Terms COrderModifyDlg::wanted() const {
  Terms terms = this->terms();
  for (const Row& row : rows_)
    if (row.wanted->value() != RoundToDecimals(terms.*row.term, row.decimals)) terms.*row.term = row.wanted->value();
  return terms;
}

const CSymbol* COrderModifyDlg::triggerSymbol() const {
  if (target_ == TriggerTarget::SameSymbol) return symbolOf(order_);
  return theApp().m_mainStorage.symbols.GetSymbol(order_.TriggerSymbol, order_.Exchange);
}

void COrderModifyDlg::FillFromOrder() {
  showFacts(facts());
  const Terms now = terms();
  for (const Row& row : rows_)
    row.now->setText(row.term == &Terms::quantity ? FormatNumberTrimmed(now.quantity)
                                                  : FormatNumber(now.*row.term, row.decimals, true));
  if (!rows_.empty()) LockPriceFields(!isPriceChangeable(order_));
}

void COrderModifyDlg::LockPriceFields(bool locked) {
  for (StepField* field : {price_, triggerPrice_, ocoTriggerPrice_})
    if (field) field->setEditable(!locked);
}

std::vector<OrderFact> COrderModifyDlg::facts() const {
  std::vector<OrderFact> facts{{Text::OrderNo, order_.OrderNo},
                               {Text::OrderType, orderTypeName(order_.OrdType)},
                               {Text::Symbol, order_.Symbol, true},
                               {Text::SymbolName, symbolNameOf(order_), true}};
  if (rows_.empty()) {
    facts.push_back({Text::OrderPrice, FormatNumber(order_.Price, 3, true), true});
    facts.push_back({Text::OrderQty, FormatNumberTrimmed(order_.OrderQty), true});
  }
  facts.push_back({Text::FillQty, FormatNumberTrimmed(order_.CumQty)});
  facts.push_back({Text::LeaveQty, FormatNumberTrimmed(order_.LeaveQty)});
  if (order_.HasTrigger()) {
    const Index* index = indexOf(order_.TriggerSymbol);
    if (target_ != TriggerTarget::SameSymbol)
      facts.push_back({Text::TriggerTarget, index ? theApp().GetText(index->name) : order_.TriggerSymbol});
    const QChar condition = order_.StatusFlag[3];
    const int sentence = condition == u'1' ? Text::SendIfAtOrAbove : condition == u'2' ? Text::SendIfAtOrBelow : 0;
    facts.push_back({Text::TriggerCondition, sentence ? theApp().GetText(sentence) : QString()});
    if (rows_.empty()) facts.push_back({Text::TriggerPrice, FormatNumber(order_.TriggerPx, triggerDecimals_, true)});
  }
  return facts;
}

void COrderModifyDlg::OnConfirm() {
  const Terms terms = wanted();
  if (rows_.empty() || isFaultless(terms)) send(makeRequest(terms));
}

bool COrderModifyDlg::isFaultless(const Terms& wanted) {
  const Terms now = terms();
  const CSymbol* symbol = symbolOf(order_);
  const auto isOnTick = [](const CSymbol* of, double price) { return of && of->IsOnTick(price); };
  const bool changes =  // more than the other leg
      wanted.price != now.price || wanted.quantity != now.quantity || wanted.triggerPrice != now.triggerPrice;
  const bool testsPrice = isPriceChangeable(order_) && wanted.price != 0;
  const bool testsTrigger = triggerPrice_ && target_ != TriggerTarget::Index && wanted.triggerPrice != 0;
  const bool isInLots = symbol && symbol->LotSize > 0 && isWholeLots(wanted.quantity, symbol->LotSize);
  return passes({
      {wanted == now, Text::PriceAndQuantityUnchanged, isPriceChangeable(order_) ? price_ : quantity_},
      {changes && wanted.quantity < order_.CumQty, Text::QuantityBelowExecuted, quantity_},
      {changes && wanted.quantity < 1, Text::FillInQuantity, quantity_},
      {wanted.quantity > now.quantity && !mayIncrease_, Text::CannotIncreaseQuantity, quantity_},
      {testsPrice && !isOnTick(symbol, wanted.price), Text::PriceNotOnSpread, price_},
      {testsTrigger && !isOnTick(triggerSymbol(), wanted.triggerPrice), Text::TriggerNotOnSpread, triggerPrice_},
      {!isInLots, Text::NotWholeLots, quantity_},
      {ocoPrice_ && !(isOnTick(symbol, wanted.ocoPrice) && isOnTick(symbol, wanted.ocoTriggerPrice)),
       Text::PriceNotOnSpread, ocoTriggerPrice_},
  });
}

std::optional<QString> COrderModifyDlg::makeRequest(const Terms& wanted) const {
  CHalvexClientApp& app = theApp();
  if (rows_.empty()) return app.MakeOrderActionRequest(order_.OrderNo, true, {}, 0, 0);
  const QString trigger = triggerPrice_ ? fixedText(wanted.triggerPrice, triggerDecimals_) : QString();
  if (!ocoPrice_) return app.MakeOrderActionRequest(order_.OrderNo, false, trigger, wanted.quantity, wanted.price);
  // Of one leg of two, the prices that stay are left out.
  const bool changes = wanted.ocoPrice != order_.OCOPx || wanted.ocoTriggerPrice != order_.OCOTrigPx;
  const auto price = [changes](double value) { return changes ? fixedText(value, 3) : QString(); };
  return app.MakeOrderModifyRequestEx(order_.OrderNo, wanted.triggerPrice == order_.TriggerPx ? QString() : trigger,
                                      price(wanted.ocoPrice), price(wanted.ocoTriggerPrice), wanted.quantity,
                                      wanted.price);
}

void COrderModifyDlg::focusAfterRefusal() {
  if (!rows_.empty()) (price_->isEditable() ? price_ : quantity_)->select();
}

double COrderModifyDlg::StepQuantity(double quantity, bool up) const {
  const int lot = lotSizeOf(order_);
  const double now = std::trunc(quantity);
  if (lot <= 0 || (!up && now <= 0)) return quantity;
  const double next = up ? lotUp(now, lot) : now - lot;
  const bool isAllowed = up ? next <= order_.OrderQty || mayIncrease_ : next > 0 && next >= order_.CumQty;
  return isAllowed ? next : now;
}

namespace {

struct StepWord {
  const char* word;
  bool isPrice, up;
};
constexpr StepWord kStepWords[] = {
    {"PXUP", true, true}, {"PXDOWN", true, false}, {"QTYUP", false, true}, {"QTYDOWN", false, false}};
constexpr char kSubmitWord[] = "ORDSUBMIT";

}  // namespace

bool COrderModifyDlg::wantsKey(const QKeyEvent& key) const {
  const QString word = boundAction(key);
  return word == QLatin1String(kSubmitWord) ||
         std::any_of(std::begin(kStepWords), std::end(kStepWords),
                     [&](const StepWord& step) { return word == QLatin1String(step.word); });
}

bool COrderModifyDlg::takeKey(const QKeyEvent& key) {
  if (!wantsKey(key)) return OrderDialog::takeKey(key);
  const QString word = boundAction(key);
  if (word == QLatin1String(kSubmitWord) && !key.isAutoRepeat()) confirm();
  DispatchHotkey(word);
  return true;
}

void COrderModifyDlg::DispatchHotkey(const QString& word) {
  if (rows_.empty()) return;
  for (const StepWord& step : kStepWords) {
    if (word != QLatin1String(step.word)) continue;
    StepField* field = step.isPrice ? price_ : quantity_;
    field->step(step.up);
    field->select();
  }
}
