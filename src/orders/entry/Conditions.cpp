#include "orders/entry/Conditions.h"

#include "model/ModelHost.h"
#include "model/records/COrders.h"
#include "model/requests/Requests.h"
#include "orders/pad/COrderTicketView.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"

using namespace Qt::StringLiterals;

namespace {
constexpr qintptr kTriggerSymbol = 1;  // marks the request for the instrument that triggers the order
}  // namespace

Conditions::Conditions(COrderTicketView& pad, TriggerPanel::Kind kind)
    : PadPart(pad),
      panel(new TriggerPanel(kind, pad.texts, &pad, [&pad] { return pad.exchange(); })),
      button(new CButtonToolTip(&pad)),
      kind_(kind) {
  using enum PadField;
  for (const PadField field : {TriggerCondition, TriggerSymbol, TriggerPrice, IndexLevel, TimeInForce, Expiry})
    pad.fields().add(field, panel->editorOf(field));
  pad.fields().addSteps(TriggerPrice, panel->price,
                        [this](bool up) { panel->StepTriggerPrice(up, pad_.symbol(), pad_.ticket().latestPrice()); });
  panel->hide();
  if (kind == TriggerPanel::Full) pad.texts.tip(button, Text::ConditionSetting);
  connect(button, &QPushButton::clicked, this, [this] { ToggleConditionPanel(panel->isHidden()); });
}

void Conditions::ToggleConditionPanel(bool shown) {
  panel->setVisible(shown);
  retext();
  pad_.fitFrame();
}

// Marks the button when the closed panel holds a condition, a time or a later day: this is no plain order.
void Conditions::retext() {
  OrderDraft order;
  panel->readInto(order);
  const bool isPlain = !order.waits() && order.timeInForce != u"GT";
  const bool isFull = kind_ == TriggerPanel::Full, isFolded = panel->isHidden();
  const QString mark = isPlain || !isFolded ? QString() : textOf(Text::AlgoMarker) + (isFull ? u"\r\n"_s : u" "_s);
  button->setText(mark + (!isFull ? textOf(Text::TriggerCondition) : isFolded ? u">>>"_s : u"<<<"_s));
}

void Conditions::instrumentShown(const CSymbol& symbol) {
  panel->showInstrument(symbol);
  retext();
}

void Conditions::cleared() {
  askedTrigger_ = {};
  trigger_.end();
  panel->reset();
  if (pad_.symbol()) panel->showInstrument(*pad_.symbol());
  retext();
}

void Conditions::orderHandedIn(const OrderFillRequest& order) {
  if (order.copied) panel->setGoodTill(order.copied->GoodTill());
  retext();
}

void Conditions::exchangeChanged() {
  if (kind_ == TriggerPanel::Full) panel->FillSendTimeCombo(pad_.exchange());
  panel->followExchangesDay();
}

void Conditions::orderTypeChanged() {
  panel->showOrderType(pad_.orderType(), pad_.takesPrice());
  retext();
}

void Conditions::fieldRefused(PadField field) {
  if (panel->editorOf(field)) ToggleConditionPanel(true);
}

void Conditions::fieldLeft(PadField field) {
  if (field == PadField::TriggerSymbol) OnEnKillfocusEditTriggerSymbol();
}

void Conditions::OnEnKillfocusEditTriggerSymbol() {
  const InstrumentKey typed = InstrumentKey::typed(panel->triggerCode(), pad_.exchange());
  if (typed.code.isEmpty()) return;
  panel->setTriggerCode(typed.code);
  panel->setTriggerSymbol(typed.loaded());
  if (typed.loaded() || (typed == askedTrigger_ && trigger_.isOut())) return;
  if (pad_.SendRequestWithContext(BuildSymbolListSingleRequest(typed.code, typed.exchange), kTriggerSymbol))
    askedTrigger_ = typed, trigger_.begin();
}

void Conditions::addTo(OrderDraft& order) {
  panel->readInto(order);
  const bool isTriggerAsked = trigger_.isOut() && askedTrigger_.code == order.triggerSymbolText;
  order.awaits.triggerSymbol = isTriggerAsked && order.target == TriggerTarget::OtherSymbol;
}

void Conditions::onReply(const CApiReplyData& reply) {
  if (reply.API != u"SYMBOL_LISTSINGLE" || reply.callerTag != kTriggerSymbol || !reply.element.is("ANSWER") ||
      InstrumentKey::askedBy(reply) != askedTrigger_)
    return;
  trigger_.end();
  if (const CSymbol* symbol = askedTrigger_.loaded()) {
    askedTrigger_ = {};
    return panel->setTriggerSymbol(symbol);
  }
  CAlertDlg::Show(Text::InvalidSymbol);
  if (pad_.isOpen()) pad_.focus().refuse(PadField::TriggerSymbol);
}
