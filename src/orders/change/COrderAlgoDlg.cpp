#include "orders/change/COrderAlgoDlg.h"

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>

#include "controls/button/CButtonToolTip.h"
#include "controls/edit/CFloatEdit.h"
#include "core/Numbers.h"
#include "model/records/COrders.h"
#include "model/requests/AlgoRequests.h"
#include "model/requests/OrderActions.h"
#include "model/requests/PadRequests.h"
#include "orders/change/OrderFacts.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/WebPages.h"

// The parts of one kind of condition: their captions, and their members in the record.
struct COrderAlgoDlg::Kind {
  int caption;
  bool COrdersAlgo::*used;
  double COrdersAlgo::*newPrice;
  double COrdersAlgo::*price = nullptr;
  int COrdersAlgo::*comparator = nullptr;
  double COrdersAlgo::*quantity = nullptr;
  int quantityCaption = 0;  // 0 when the condition's own caption covers it
  bool COrdersAlgo::*atBest = nullptr;
  int atBestCaption = 0;
  const char* marketPrice = nullptr;  // attribute of the server's answer with the price to propose
};

using Algo = COrdersAlgo;
const COrderAlgoDlg::Kind COrderAlgoDlg::kKinds[] = {
    {.caption = Text::AlgoBestBid,
     .used = &Algo::UseCondition1,
     .newPrice = &Algo::ActPx1,
     .price = &Algo::BestBid,
     .comparator = &Algo::Comparator1,
     .marketPrice = "Bid"},
    {.caption = Text::AlgoBestAsk,
     .used = &Algo::UseCondition2,
     .newPrice = &Algo::ActPx2,
     .price = &Algo::BestAsk,
     .comparator = &Algo::Comparator2,
     .marketPrice = "Ask"},
    {.caption = Text::AlgoBidPrice,
     .used = &Algo::UseCondition3,
     .newPrice = &Algo::ActPx3,
     .price = &Algo::BidPx,
     .quantity = &Algo::BidQty,
     .quantityCaption = Text::BidQueueAtMost,
     .atBest = &Algo::AtBestBid,
     .atBestCaption = Text::AtBestBid,
     .marketPrice = "Bid"},
    {.caption = Text::AlgoAskPrice,
     .used = &Algo::UseCondition4,
     .newPrice = &Algo::ActPx4,
     .price = &Algo::AskPx,
     .quantity = &Algo::AskQty,
     .quantityCaption = Text::AskQueueAtMost,
     .atBest = &Algo::AtBestAsk,
     .atBestCaption = Text::AtBestAsk,
     .marketPrice = "Ask"},
    {.caption = Text::TradedAtBidAtLeast,
     .used = &Algo::UseCondition5,
     .newPrice = &Algo::ActPx5,
     .quantity = &Algo::TradeQtyBid},
    {.caption = Text::TradedAtAskAtLeast,
     .used = &Algo::UseCondition6,
     .newPrice = &Algo::ActPx6,
     .quantity = &Algo::TradeQtyAsk},
};

namespace {

// The record's values for the entries of the list, whose first one is empty.
constexpr int kComparators[] = {0, 1, -1};

bool hasQuoteService() {
  const CAccountQuote* quote = theModel().accounts.GetAccountQuote();
  if (!quote || !quote->WithinRanage) return false;
  const QString& provider = quote->QuoteProvider;
  return provider == u"AAStocks" || provider == u"MegaHub" || provider == u"ETNet";
}

}  // namespace

std::vector<StepField*> COrderAlgoDlg::Condition::fields() const {
  std::vector<StepField*> fields;
  for (StepField* field : {price, quantity, newPrice})
    if (field) fields.push_back(field);
  return fields;
}

void COrderAlgoDlg::Condition::enable(bool on) {
  for (QWidget* part : std::initializer_list<QWidget*>{comparator, atBest, price, quantity, newPrice})
    if (part) part->setEnabled(on);
}

void COrderAlgoDlg::Condition::clear() {
  for (StepField* field : fields()) field->setValue(0);
  if (comparator) comparator->setCurrentIndex(0);
  if (atBest) atBest->setChecked(false);
}

COrderAlgoDlg::COrderAlgoDlg(COrders& order)
    : OrderDialog(order, Text::OrderAlgoTitle, order.GetActiveAlgo() ? Text::TerminateButton : Text::ApplyModifyButton),
      hasLiveQuotes_(hasQuoteService()) {
  layOut();
  const COrdersAlgo* active = order.GetActiveAlgo();
  if (active) {
    waitingSeqNo_ = active->SeqNo;
    show(*active);
  }
  finish();
  if (!active) conditions_.front().used->setFocus();
}

void COrderAlgoDlg::layOut() {
  form_->addWidget(groupHeading(texts, Text::TriggerCondition), 0, 0, 1, 3);
  form_->addWidget(groupHeading(texts, Text::ModifyPrice), 0, 4);
  form_->setColumnMinimumWidth(3, 4);
  auto* help = new CButtonToolTip;
  help->setText(textOf(Text::HelpButton));
  help->setFixedHeight(34);
  help->setMaximumWidth(90);
  help->setAutoDefault(true);
  buttons_->addWidget(help, 2);
  connect(help, &QPushButton::clicked, this, [] { openSettingPage("OrdersAlgoHelpURL"); });
  // After the buttons, so that Tab and Enter lead from the last field to "Apply Modify" and not to "Help".
  conditions_.reserve(std::size(kKinds));
  for (const Kind& kind : kKinds) addCondition(kind);
}

// Tab and Enter follow the order in which the controls are added: first the price, which gets the keyboard when the
// condition is ticked, then the others.
void COrderAlgoDlg::addCondition(const Kind& kind) {
  Condition condition{kind};
  const int number = int(conditions_.size());
  const int row = form_->rowCount();

  condition.used = texts.caption(new QCheckBox, kind.caption);
  form_->addWidget(condition.used, row, 0);
  if (kind.atBest) {
    condition.atBest = texts.caption(new QCheckBox, kind.atBestCaption);
    form_->addWidget(condition.atBest, row, 1);
  }
  if (kind.price) {
    condition.price = new StepField(3, ticks());
    condition.price->setAccessibleCaption(textOf(kind.caption));
    form_->addWidget(condition.price, row, 2);
  }
  if (kind.comparator) {
    condition.comparator = new QComboBox;
    condition.comparator->setFixedHeight(look::kDialogField);
    condition.comparator->setAccessibleName(textOf(Text::AlgoCondition));
    condition.comparator->addItem(QString());
    for (const int text : {Text::AlgoIfPriceIs, Text::AlgoIfAtOrAbove, Text::AlgoIfAtOrBelow})
      condition.comparator->addItem(textOf(text));
    form_->addWidget(condition.comparator, row, 1);
  }
  if (kind.quantity) {
    const int caption = kind.quantityCaption ? kind.quantityCaption : kind.caption;
    if (kind.quantityCaption) form_->addWidget(texts.caption(new QLabel, caption), row + 1, 1);
    condition.quantity = new StepField(0, {});
    condition.quantity->setAccessibleCaption(textOf(caption));
    form_->addWidget(condition.quantity, kind.quantityCaption ? row + 1 : row, 2);
  }
  condition.newPrice = new StepField(3, ticks());
  condition.newPrice->setAccessibleCaption(textOf(Text::ModifyPrice));
  form_->addWidget(condition.newPrice, row, 4);
  condition.enable(false);
  connect(condition.used, &QCheckBox::clicked, this, [this, number] { conditionTicked(number); });
  conditions_.push_back(condition);
}

void COrderAlgoDlg::FillFromOrder() {
  showFacts({{Text::OrderNo, order_.OrderNo},
             {Text::Symbol, order_.Symbol, true},
             {Text::SymbolName, symbolNameOf(order_), true},
             {Text::OrderPrice, FormatNumber(order_.Price, 3, true), true}});
}

void COrderAlgoDlg::show(const COrdersAlgo& algo) {
  for (Condition& condition : conditions_) {
    const Kind& kind = condition.kind;
    condition.used->setEnabled(false);
    if (!(algo.*kind.used)) continue;
    condition.used->setChecked(true);
    condition.newPrice->setValue(algo.*kind.newPrice);
    if (kind.price) condition.price->setValue(algo.*kind.price);
    if (kind.quantity) condition.quantity->setValue(algo.*kind.quantity);
    if (kind.atBest) condition.atBest->setChecked(algo.*kind.atBest);
    if (kind.comparator) {
      const auto code = std::find(std::begin(kComparators), std::end(kComparators), algo.*kind.comparator);
      condition.comparator->setCurrentIndex(code == std::end(kComparators) ? 0 : 1 + int(code - kComparators));
    }
    for (StepField* field : condition.fields()) {
      field->setEnabled(true);
      field->setEditable(false);
    }
  }
}

bool COrderAlgoDlg::isPossible() const { return !waitingSeqNo_.isEmpty() || order_.CanAddAlgo; }

void COrderAlgoDlg::conditionTicked(int number) {
  Condition& condition = conditions_[size_t(number)];
  const bool on = condition.used->isChecked();
  condition.enable(on);
  if (!on) return condition.clear();
  condition.first()->select();
  SendRequestWithContext(BuildMarketPriceQueryRequest(order_.Symbol, order_.Exchange), number);
}

void COrderAlgoDlg::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"SYMBOL_GET_MARKETPRICE") marketPriceAnswered(reply);
}

// Proposes prices in fields that are still 0: what the user has typed meanwhile stays.
void COrderAlgoDlg::marketPriceAnswered(const CApiReplyData& reply) {
  const XmlNode& answer = reply.element;
  if (!answer.is("ANSWER") || answer.attr("Symbol") != order_.Symbol || answer.attr("Exchange") != order_.Exchange)
    return;
  const Condition& condition = conditions_.at(size_t(reply.callerTag));
  if (!condition.used->isChecked()) return;
  if (condition.newPrice->value() == 0) condition.newPrice->setValue(order_.Price);
  if (!condition.price || condition.price->value() != 0) return;
  condition.price->setValue(leadingDouble(answer.attr(hasLiveQuotes_ ? condition.kind.marketPrice : "Nominal")));
  if (hasKeyboard(condition.price->edit())) condition.price->select();
}

void COrderAlgoDlg::OnConfirm() {
  if (waitingSeqNo_.isEmpty()) return OnSubmit();
  send(BuildOrdersAlgoCancel(order_.OrderNo, waitingSeqNo_));
}

void COrderAlgoDlg::OnSubmit() {
  bool isAnyUsed = false;
  for (const Condition& condition : conditions_) {
    if (!condition.used->isChecked()) continue;
    isAnyUsed = true;
    if (!isFaultless(condition)) return;
  }
  if (!isAnyUsed) return refuse(Text::NoAlgoTriggerSelected, conditions_.front().used);
  send(BuildOrdersAlgoInsert(enteredAlgo()));
}

bool COrderAlgoDlg::isFaultless(const Condition& c) {
  const CSymbol* symbol = symbolOf(order_);
  const auto isOffTick = [=](const StepField* field) { return !symbol || !symbol->IsOnTick(field->value()); };
  return passes({{c.price && isOffTick(c.price), Text::PriceNotOnSpread, c.price},
                 {c.quantity && c.quantity->value() < 1, Text::FillInQuantity, c.quantity},
                 {c.newPrice->value() == order_.Price, Text::PriceUnchanged, c.newPrice},
                 {isOffTick(c.newPrice), Text::PriceNotOnSpread, c.newPrice},
                 {c.comparator && c.comparator->currentIndex() <= 0, Text::NoConditionSelected, c.comparator}});
}

COrdersAlgo COrderAlgoDlg::enteredAlgo() const {
  COrdersAlgo algo;
  algo.OrderNo = order_.OrderNo;
  for (const Condition& condition : conditions_) {
    if (!condition.used->isChecked()) continue;
    const Kind& kind = condition.kind;
    algo.*kind.used = true;
    algo.*kind.newPrice = condition.newPrice->value();
    if (kind.price) algo.*kind.price = condition.price->value();
    if (kind.quantity) algo.*kind.quantity = condition.quantity->value();
    if (kind.atBest) algo.*kind.atBest = condition.atBest->isChecked();
    if (kind.comparator) algo.*kind.comparator = kComparators[condition.comparator->currentIndex() - 1];
  }
  return algo;
}
