#include "orders/ai/CAIOrdersInput.h"

#include <QPainter>

#include "controls/combo/ListSearch.h"
#include "core/Numbers.h"
#include "model/InstrumentKey.h"
#include "model/LotMath.h"
#include "model/options/CurrentOptions.h"
#include "model/requests/PadRequests.h"
#include "model/requests/Requests.h"
#include "orders/ai/AIOrderChecks.h"
#include "orders/ai/AIOrderRequests.h"
#include "orders/pad/PadControls.h"
#include "platform/windows/FieldChanges.h"
#include "platform/windows/FrameUse.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/InSight.h"

namespace {

InstrumentKey inHongKong(const QString& code) { return InstrumentKey::typed(code, QStringLiteral("HKG")); }

}  // namespace

const CSymbol* CAIOrdersInput::Choice::symbol() const { return inHongKong(code).loaded(); }

CAIOrdersInput::CAIOrdersInput() : fields_(*this, texts) {
  captionIcon = look::Icon::New;
  captionButtons = {.zoom = true};
  texts.title(this, Text::AIOrderTitle);
  texts.add([this] {
    const QString key = Zone::HongKong.keyText(QStringLiteral("ORDERCLEAR"), true);
    fields_.clear->setText(textOf(Text::ClearButton) + (key.isEmpty() ? QString() : QStringLiteral("\r\n") + key));
    fields_.FillOrderTypes();
    fields_.notice->clear();
    showNames();
    for (Choice* choice : {&trigger_, &action_}) askFor(*choice);  // a new session has no instruments yet
  });
  connectSteps();
  for (const Choice* choice : {&trigger_, &action_}) choice->fields.code->installEventFilter(this);
  connect(fields_.confirm, &QPushButton::clicked, this, [this] {
    const QList<const QWidget*> main{fields_.trigger.code, fields_.action.code, fields_.price.edit,
                                     fields_.quantity.edit};
    if (ensureInSight(*this, main)) OnConfirm();
  });
  connect(fields_.clear, &QPushButton::clicked, this, [this] { ClearForm(); });
  connect(fields_.sideBox, &QComboBox::activated, this, [this] { OnSideChange(); });
  ListSearch::of(*fields_.sideBox).leadNumbersTo({fields_.price.edit, fields_.quantity.edit});
  connect(fields_.target, &QPushButton::clicked, this, [this] {
    if (!IsTarget()) theApp().m_aiOrderInputs.SetTargetWindow(*GetParentFrame());
  });
  for (CFloatEdit* edit : {fields_.bid, fields_.ask})
    connect(edit, &CFloatEdit::valueChanged, this, [this] { trigger_.price.end(); });
  connect(fields_.price.edit, &CFloatEdit::valueChanged, this, [this] { action_.price.end(); });
  inserts_.onChange = [this] { fields_.confirm->setEnabled(!inserts_.isWaiting()); };
}

void CAIOrdersInput::connectSteps() {
  using Step = void (CAIOrdersInput::*)(bool);
  const auto byButtons = [this](StepButton* down, StepButton* up, Step step, QWidget* field) {
    for (StepButton* button : {down, up})
      connect(button, &QPushButton::clicked, this, [=, this] {
        (this->*step)(button == up);
        field->setFocus();
      });
  };
  const auto byWheel = [this](CFloatEdit* field, Step step) {
    connect(field, &CFloatEdit::wheelTurned, this, [this, step](int notches) {
      if (!currentOptions().noMouseScrollPriceQty) (this->*step)(notches > 0);
    });
  };
  const AIOrderFields& f = fields_;
  byButtons(f.stepAll[0], f.stepAll[1], &CAIOrdersInput::StepAllPrices, f.bid);
  byButtons(f.stepTrigger[0], f.stepTrigger[1], &CAIOrdersInput::StepTriggerPrices, f.bid);
  byButtons(f.price.down, f.price.up, &CAIOrdersInput::StepActionPrice, f.price.edit);
  byButtons(f.quantity.down, f.quantity.up, &CAIOrdersInput::StepActionQty, f.quantity.edit);
  byWheel(f.bid, &CAIOrdersInput::StepTriggerPrices);
  byWheel(f.ask, &CAIOrdersInput::StepTriggerPrices);
  byWheel(f.price.edit, &CAIOrdersInput::StepActionPrice);
  byWheel(f.quantity.edit, &CAIOrdersInput::StepActionQty);
}

void CAIOrdersInput::OnInitialUpdate() {
  GetParentFrame()->fixSize();
  AttachProcessor(false);
  ClearForm();
}

void CAIOrdersInput::ClearForm() {
  AIOrderRecord blank;
  blank.ActionSide = QStringLiteral("B");
  FillFromAIOrder(blank);
}

void CAIOrdersInput::FillFromAIOrder(const AIOrderRecord& order) {
  fields_.write(order);
  marketBid_ = marketAsk_ = 0;
  for (Choice* choice : {&trigger_, &action_}) {
    choice->code = choice->fields.code->text();
    choice->wantsPrice = false;
    choice->isUnknown = false;
    choice->lookUp.end();
    choice->price.end();
  }
  showNames();
  fields_.notice->clear();
  fields_.confirm->setEnabled(true);
  fields_.trigger.code->setFocus();
  fields_.trigger.code->selectAll();
  update();
}

bool CAIOrdersInput::eventFilter(QObject* watched, QEvent* event) {
  if (pad::isLeaving(*event) && GetParentFrame() && !GetParentFrame()->isClosed())
    lookUp(watched == fields_.trigger.code ? trigger_ : action_);
  return CProcessorView::eventFilter(watched, event);
}

void CAIOrdersInput::lookUp(Choice& choice) {
  const InstrumentKey typed = inHongKong(choice.fields.code->text());
  if (typed.code != choice.fields.code->text()) choice.fields.code->setText(typed.code);
  if (typed.code != choice.code) {
    if (choice.symbol()) emptyPrices(choice);
    choice.hasOwnPrice = !choice.symbol() && isPriceTyped(choice);
    choice.code = typed.code;
    choice.wantsPrice = true;
    choice.isUnknown = false;
    choice.lookUp.end();
    if (&choice == &action_) marketBid_ = marketAsk_ = 0;
    ApplySymbol(choice);
  }
  askFor(choice);
}

void CAIOrdersInput::askFor(Choice& choice) {
  if (choice.code.isEmpty() || choice.symbol() || choice.isUnknown || choice.lookUp.isOut()) return;
  if (SendRequest(BuildSymbolListSingleRequest(choice.code, inHongKong(choice.code).exchange))) choice.lookUp.begin();
}

void CAIOrdersInput::ApplySymbol(Choice& choice) {
  showNames();
  const CSymbol* symbol = choice.symbol();
  if (symbol && choice.wantsPrice && SendRequest(BuildMarketPriceQueryRequest(symbol->Symbol, symbol->Exchange)))
    choice.price.begin();
}

// Clears the prices of the instrument that was chosen before.
void CAIOrdersInput::emptyPrices(const Choice& choice) {
  if (&choice == &action_) return fields_.price.edit->SetValue(0);
  for (CFloatEdit* edit : {fields_.bid, fields_.ask}) edit->SetValue(0);
}

bool CAIOrdersInput::isPriceTyped(const Choice& choice) const {
  const CFloatEdit& price = *(&choice == &action_ ? fields_.price.edit : fields_.bid);
  return price.value() != 0 && price.isTyped();
}

void CAIOrdersInput::showNames() {
  for (const Choice* choice : {&trigger_, &action_})
    choice->fields.name->setText(choice->symbol() ? choice->symbol()->GetName() : QString());
}

void CAIOrdersInput::OnModelChanged(const ModelChanges& changes) {
  if (!changes.instruments.empty()) showNames();
}

void CAIOrdersInput::OnApiReply(const CApiReplyData& reply) {
  static const ReplyTable<CAIOrdersInput> replies = {
      {{"SYMBOL_LISTSINGLE"}, answer(&CAIOrdersInput::onSymbol)},
      {{"SYMBOL_GET_MARKETPRICE"}, answer(&CAIOrdersInput::onMarketPrice)},
      {{"AIORDERS_INSERT"}, whole(&CAIOrdersInput::onInserted)},
  };
  replies.handle(*this, reply);
}

void CAIOrdersInput::onSymbol(const CApiReplyData& reply) {
  const QString asked = InstrumentKey::askedBy(reply).code;
  for (Choice* choice : {&trigger_, &action_})
    if (choice->code == asked) {
      choice->lookUp.end();
      choice->isUnknown = !choice->symbol();
      ApplySymbol(*choice);
    }
}

// Fills in the market's prices. Trigger and action may have the same instrument: only the half that has asked takes
// them.
void CAIOrdersInput::onMarketPrice(const XmlNode& answer) {
  const auto takes = [&](Choice& choice) {
    if (choice.code != answer.attr("Symbol")) return false;
    choice.price.end();
    return std::exchange(choice.wantsPrice, false);
  };
  const double bid = leadingDouble(answer.attr("Bid"));
  if (takes(trigger_)) {
    const double triggerBid = trigger_.hasOwnPrice ? fields_.bid->value() : bid;
    fields_.bid->SetValue(triggerBid);
    fields_.ask->SetValue(steppedPrice(trigger_.symbol(), triggerBid, true));
  }
  if (takes(action_)) {
    marketBid_ = bid;
    marketAsk_ = leadingDouble(answer.attr("Ask"));
    if (!action_.hasOwnPrice) proposePrice();
  }
  auto* focused = qobject_cast<CFloatEdit*>(focusWidget());
  const bool isProposed = focused && (focused == fields_.bid || focused == fields_.price.edit);
  if (isProposed) focused->selectAll();
}

void CAIOrdersInput::onInserted(const CApiReplyData& reply) {
  if (reply.element.is("ANSWER")) {
    // The notice names the order, as the form may show the next one by now.
    return fields_.notice->setText(textOf(Text::AIOrderEntered) + u' ' + requestInWords(*reply.requestText));
  }
  if (!platform::mayRefill(*this)) return;                               // the user has begun the next order
  wasRefused(reply) ? fields_.confirm->setEnabled(false) : ClearForm();  // disabled until the form is cleared
}

void CAIOrdersInput::OnConfirm() {
  const platform::FrameUse use(this);
  lookUp(trigger_);
  lookUp(action_);
  if (trigger_.lookUp.isOut() || action_.lookUp.isOut()) return CAlertDlg::Show(Text::SymbolAwaited);
  if (trigger_.price.isOut() || action_.price.isOut()) return CAlertDlg::Show(Text::PriceAwaited);
  AIOrderRecord order = fields_.read();
  if (const auto fault = findAIOrderFault(order)) return refuse(*fault);
  const CAccountType* account = Zone::HongKong.tradingAccount();
  if (!account) return WatchedRequests::tellNothingWasSent();
  order.AccountID = account->AccountID;
  order.AccountType = account->AccountType;
  const QString request = BuildAIOrdersInsert(order);
  if (inserts_.wasJustAccepted(request)) return;
  fields_.notice->clear();
  inserts_.send(request);
}

void CAIOrdersInput::refuse(const AIOrderFault& fault) {
  CAlertDlg::Show(fault.text);
  QWidget* const editors[] = {nullptr,         fields_.trigger.code, fields_.action.code,
                              fields_.sideBox, fields_.price.edit,   fields_.quantity.edit,
                              fields_.bid,     fields_.ask};
  QWidget* editor = editors[fault.field];
  if (!editor || GetParentFrame()->isClosed()) return;
  editor->setFocus();
  if (auto* edit = qobject_cast<QLineEdit*>(editor)) edit->selectAll();
}

void CAIOrdersInput::OnSideChange() {
  proposePrice();
  fields_.FillOrderTypes();
  update();
}

void CAIOrdersInput::proposePrice() {
  if (const auto side = fields_.side()) fields_.price.edit->SetValue(side == BuySide ? marketAsk_ : marketBid_);
}

void CAIOrdersInput::StepTriggerPrices(bool up) {
  if (!trigger_.symbol()) return;
  for (CFloatEdit* edit : {fields_.bid, fields_.ask}) edit->stepTo(steppedPrice(trigger_.symbol(), edit->value(), up));
  if (!fields_.ask->hasFocus()) fields_.bid->selectAll();
}

void CAIOrdersInput::StepAllPrices(bool up) {
  StepTriggerPrices(up);
  fields_.price.edit->stepTo(steppedPrice(action_.symbol(), fields_.price.edit->value(), up));
}

void CAIOrdersInput::StepActionPrice(bool up) { fields_.price.stepByTick(action_.symbol(), up); }

void CAIOrdersInput::StepActionQty(bool up) {
  const CSymbol* symbol = action_.symbol();
  if (!symbol || symbol->LotSize <= 0) return;
  CFloatEdit& edit = *fields_.quantity.edit;
  edit.stepTo(up ? lotUp(edit.value(), symbol->LotSize) : lotDown(edit.value(), symbol->LotSize));
  edit.selectAll();
}

void CAIOrdersInput::SetTarget(bool isTarget) {
  AIOrderTarget::SetTarget(isTarget);
  fields_.target->setChecked(isTarget);
}

QStringList CAIOrdersInput::GetLayoutFields() const { return {IsTarget() ? QStringLiteral("Y") : QStringLiteral("N")}; }

void CAIOrdersInput::RestoreLayoutFields(const QStringList& fields) {
  if (fields.value(0) == u"Y") SetTarget(true);
}

void CAIOrdersInput::paintEvent(QPaintEvent*) {
  if (const auto side = fields_.side()) QPainter(this).fillRect(rect(), pad::colourOf(*side));
}
