#include "orders/change/COrderModifyDlg.h"

#include "core/Format.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/OrderLookups.h"
#include "orders/pad/BoundKeys.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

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
    : OrderTermsDialog(order, change, Zone::HongKong.priceDecimals(), mayIncreaseQuantity()),
      target_(targetOf(order)),
      triggerDecimals_(target_ == TriggerTarget::Index ? 0 : priceDecimals_) {
  if (!isCancellation() && order.HasTrigger()) addTriggerRow();
  if (!isCancellation() && order.IsOcoPending()) {
    addOtherLegRows({});
    connect(ocoTriggerPrice_, &StepField::valueChanged, this, &COrderModifyDlg::OnOcoTriggerChanged);
  }
  begin(change);
}

void COrderModifyDlg::addTriggerRow() {
  StepField::Step step;
  if (target_ != TriggerTarget::Index)
    step = [this](double price, bool up) { return steppedPrice(triggerSymbol(), price, up); };
  triggerPrice_ = addRow(&Terms::triggerPrice, textOf(Text::TriggerPrice), Text::NewTriggerPx, triggerDecimals_, step);
  if (target_ == TriggerTarget::OtherSymbol && !triggerSymbol())
    theModel().symbols.RequestSymbol(order_.TriggerSymbol, order_.Exchange);
}

// Both are one price for the user: when the market reaches it, the order is sent at that price.
void COrderModifyDlg::OnOcoTriggerChanged() { ocoPrice_->setValue(ocoTriggerPrice_->value()); }

void COrderModifyDlg::LockPriceFields(bool locked) {
  OrderTermsDialog::LockPriceFields(locked);
  if (ocoPrice_) ocoPrice_->setEditable(false);
}

const CSymbol* COrderModifyDlg::triggerSymbol() const {
  if (target_ == TriggerTarget::SameSymbol) return symbolOf(order_);
  return theModel().symbols.GetSymbol(order_.TriggerSymbol, order_.Exchange);
}

QString COrderModifyDlg::typeName() const { return orderTypeName(order_.OrdType); }

std::vector<OrderFact> COrderModifyDlg::facts() const {
  std::vector<OrderFact> facts = OrderTermsDialog::facts();
  if (!order_.HasTrigger()) return facts;
  const Index* index = indexOf(order_.TriggerSymbol);
  if (target_ != TriggerTarget::SameSymbol)
    facts.push_back({Text::TriggerTarget, index ? textOf(index->name) : order_.TriggerSymbol});
  const QChar condition = order_.StatusFlag[3];
  const int sentence = condition == u'1' ? Text::SendIfAtOrAbove : condition == u'2' ? Text::SendIfAtOrBelow : 0;
  facts.push_back({Text::TriggerCondition, sentence ? textOf(sentence) : QString()});
  if (isCancellation()) facts.push_back({Text::TriggerPrice, FormatNumber(order_.TriggerPx, triggerDecimals_, true)});
  return facts;
}

bool COrderModifyDlg::hasValidPricesAndLots(const Terms& wanted) {
  const CSymbol* trigger = triggerSymbol();
  const bool testsPrice = isPriceChangeable(order_) && wanted.price != 0;
  // A trigger without a price would hold at once, or never. But the server may have removed the price of a trigger that
  // has held already.
  const bool isWaiting = orderStatusFamily(order_.Status) == OrderStatusFamily::Waiting;
  const bool lacksTrigger = triggerPrice_ && wanted.triggerPrice <= 0 && (isWaiting || order_.TriggerPx > 0);
  const bool testsTrigger = triggerPrice_ && target_ != TriggerTarget::Index && wanted.triggerPrice != 0;
  return passes({
      {testsPrice && !isOnTick(wanted.price), Text::PriceNotOnSpread, price_},
      {lacksTrigger, Text::TriggerNotOnSpread, triggerPrice_},
      {testsTrigger && !(trigger && trigger->IsOnTick(wanted.triggerPrice)), Text::TriggerNotOnSpread, triggerPrice_},
      {!isInLots(wanted.quantity), Text::NotWholeLots, quantity_},
      {ocoPrice_ && !(isOnTick(wanted.ocoPrice) && isOnTick(wanted.ocoTriggerPrice)), Text::PriceNotOnSpread,
       ocoTriggerPrice_},
  });
}

std::optional<QString> COrderModifyDlg::makeRequest(const Terms& wanted) const {
  OrderTerms terms{.price = wanted.price, .quantity = wanted.quantity};
  if (triggerPrice_) terms.triggerPrice = fixedText(wanted.triggerPrice, triggerDecimals_);
  if (ocoPrice_) {  // the request names only the prices that change
    const OtherLegTexts leg = otherLegTexts(wanted);
    terms.ocoPrice = leg.price;
    terms.ocoTriggerPrice = leg.triggerPrice;
    if (wanted.triggerPrice == order_.TriggerPx) terms.triggerPrice.clear();
  }
  return modifyRequest(order_, terms);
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
  if (word == QLatin1String(kSubmitWord) && isChoiceCertain()) confirm();
  DispatchHotkey(word);
  return true;
}

bool COrderModifyDlg::repeatsKey(const QKeyEvent& key) const {
  return wantsKey(key) && boundAction(key) != QLatin1String(kSubmitWord);
}

void COrderModifyDlg::DispatchHotkey(const QString& word) {
  if (isCancellation()) return;
  for (const StepWord& step : kStepWords) {
    if (word != QLatin1String(step.word)) continue;
    StepField* field = step.isPrice ? price_ : quantity_;
    field->step(step.up);
    field->select();
  }
}
