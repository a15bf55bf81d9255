#include "orders/pad/OrderSender.h"

#include "orders/confirm/OrderQuestions.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrdersOnTheirWay.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/ClearButton.h"
#include "platform/UsersTurn.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ServiceConsent.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CChildFrame.h"

namespace {

QString inWords(const OrderDraft& order) {
  const bool isQuantityToCome = order.awaits.lot || order.awaits.isForAll();
  return orderInWords(order.side == BuySide, order.symbolText, isQuantityToCome ? 0 : order.quantity, order.amount);
}

QString unsent(const std::vector<OrderDraft>& orders, int why) {
  QStringList lines;
  for (const OrderDraft& order : orders) lines << inWords(order);
  return (lines << textOf(why)).join(u'\n');
}

// They have placed the order after all.
void endNotesOfUnsent(const OrderDraft& order) {
  for (const int why : {Text::SymbolAwaited, Text::PriceAwaited, Text::ConfirmationNotSeen})
    CInformationDlg::EndAside(unsent({order}, why));
  CInformationDlg::EndAside(textOf(Text::PlaceAgainWithConsent));
}

class PadQuestions : public OrderQuestions {
 public:
  PadQuestions(COrderTicketView& pad, bool isSecond, bool isExpected, const QString& gone)
      : OrderQuestions(pad, pad.zone(), gone), pad_(pad), isSecond_(isSecond), isExpected_(isExpected) {}

  // The same has been entered anew, or the user was sent to look for the first.
  bool isNew(const OrderRequestRecord& order) override {
    if (isSecond_) return true;
    const SentOrders& sent = pad_.sender().sent();
    const SentOrder* awaited = sent.find(order);
    const SentOrder* same = awaited ? awaited : sent.findInDoubt(order);
    if (!same) return true;
    CMessageDlg question;
    question.SetTitleAndText(Text::PlaceOrderTitle,
                             requestInWords(same->request) + u'\n' + textOf(Text::SameOrderOnItsWay));
    question.m_bEnterConfirms = false;  // the second press of who has pressed twice
    return question.DoModal();
  }
  bool confirm(const OrderRequestRecord& order, const CSymbol& symbol) override {
    const bool isMeant = OrderQuestions::confirm(order, symbol);
    pad_.sender().endDoubt();
    return isMeant;
  }
  void focus(PadField field) override {
    if (pad_.isOpen() && order_.isEmpty()) pad_.focus().refuse(field);
  }
  void setNumber(PadField field, double value) override {
    if (!order_.isEmpty()) return;  // the next one stands there
    if (auto* number = qobject_cast<CFloatEdit*>(pad_.editorOf(field))) number->SetValue(value);
  }

 private:
  bool isExpected() const override { return isExpected_; }

  COrderTicketView& pad_;
  const bool isSecond_;  // of a double click
  const bool isExpected_;
};

}  // namespace

OrderSender::OrderSender(COrderTicketView& pad) : PadPart(pad), orders_(pad, RequestSubject::NewOrder) {
  orders_.onChange = [this] {
    showBusy();
    pad_.sides().showCaptions();
    if (!orders_.doubt().isEmpty()) pad_.tell(&PadPart::orderInDoubt);
  };
}

bool OrderSender::isBusy() const { return isSubmitting_ || isReserved_; }

// An order that will be confirmed is not on its way to the market yet.
bool OrderSender::isSending(std::optional<OrderSide> side) const {
  return sent_.hasAny(side) || (!options().confirmPlace && pad_.onTheirWay().hasAny(side));
}

void OrderSender::showBusy() { pad_.sides().showButtons(); }

QString OrderSender::unfinishedWork() const { return isReserved_ ? textOf(Text::WaitingOrderStopped) : QString(); }

void OrderSender::tellGivenUp(const std::vector<OrderDraft>& orders, int why,
                              std::chrono::milliseconds placedAt) const {
  const QString text = unsent(orders, why);
  const bool isAtIt = pad_.GetParentFrame()->isActive() && platform::isUntouchedSince(pad_, placedAt);
  if (isAtIt) return CAlertDlg::ShowOnce(0, text);
  CInformationDlg::TellAside(Text::OrderNotPlaced, text, look::Icon::Warning);
}

void OrderSender::setReserved(bool reserved) {
  if (std::exchange(isReserved_, reserved) != reserved) pad_.fields().setResting(reserved);
  showBusy();
}

void OrderSender::cleared() {
  pause_.stop();
  showBusy();
}

void OrderSender::clearedByUser() {
  sent_.leaveForm();
  isInDoubt_ = isAsLeft_ = false;
}

void OrderSender::opened() {
  for (QWidget* child : pad_.findChildren<QWidget*>()) child->installEventFilter(this);
}

// A click on a control, other than those that speak of the last order.
bool OrderSender::eventFilter(QObject* control, QEvent* event) {
  if (event->type() != QEvent::MouseButtonPress) return false;
  auto* widget = static_cast<QWidget*>(control);
  const auto* clear = pad_.find<ClearButton>();
  const bool isForLast = pad_.sides().buttons().contains(widget) || (clear && clear->button == widget);
  const bool isControl = widget->focusPolicy() != Qt::NoFocus || qobject_cast<QAbstractButton*>(widget);
  if (isControl && !isForLast) beginNext();
  return false;
}

bool OrderSender::press(const OrderDraft& order) {
  if (isBusy()) return false;
  if (!isSamePress(order.side)) return place(order);
  pad_.focus().FocusAfterEntry();  // as after the first press
  return false;
}

bool OrderSender::isPicture(std::optional<OrderSide> side) const {
  return sent_.isInForm(side) || pad_.onTheirWay().isInForm(side);
}

// That something is missing in the pad that the answer has emptied would read as if nothing had been sent.
bool OrderSender::isSamePress(OrderSide side, const std::optional<MarketPriceRequestContext>& priceKey) {
  const bool isOtherPrice = priceKey && priceKey != lastPriceKey_;
  if (!isOtherPrice && (isPicture(side) || (isAsLeft_ && isIncomplete()))) return true;
  lastPriceKey_ = priceKey;
  return false;
}

bool OrderSender::isIncomplete() const {
  const bool lacksPrice = !lastPriceKey_ && pad_.takesPrice() && pad_.price().value() == 0;
  return pad_.typedInstrument().code.isEmpty() || pad_.quantity().value() == 0 || lacksPrice;
}

void OrderSender::beginNext() {
  if (isBusy()) return;
  isAsLeft_ = false;
  const bool hasSent = sent_.leaveForm(), hasWaiting = pad_.onTheirWay().leaveForm();
  if (!hasSent && !hasWaiting) return;
  pad_.emptyFields(true);
  pad_.focus().beginAnew();  // the keyboard stands where the next one begins
}

bool OrderSender::place(OrderDraft order) {
  if (isBusy()) return false;
  order.isUnseen |= isInDoubt_;
  return order.isWhole() || order.awaits.other ? submit(order) : keep(order);
}

bool OrderSender::keep(const OrderDraft& order, bool isSecond) {
  if (!theApp().isConnected()) return WatchedRequests::tellNothingWasSent(), false;
  pad_.onTheirWay().keep(order, isSecond);
  return true;
}

void OrderSender::placeAgain(const OrderDraft& order) {
  if (!isBusy()) order.isWhole() ? submit(order, true, true) : keep(order, true);
}

// Its confirmation comes up by itself. Whoever has done nothing since waits for it; in another window, nobody does.
void OrderSender::placeLate(const OrderDraft& order, bool standsInPad, bool isSecond) {
  if (platform::isUserActing()) return void(submit(order, true, isSecond));  // what it lacked was there after all
  const bool isInUse = pad_.GetParentFrame()->isActive();
  if (!isInUse && (options().confirmPlace || order.isUnseen))
    return tellGivenUp({order}, Text::ConfirmationNotSeen, platform::questionTime());
  submit(order, standsInPad, isSecond);
}

bool OrderSender::submit(const OrderDraft& order, bool standsInPad, bool isSecond) {
  pad_.focus().unmarkRefused();
  // From a lost link until everything has been loaded again, ticks and fees are not known, and no code can be looked
  // up.
  const auto isStale = [&order] { return order.symbol ? !order.symbol->isLinked() : !theApp().isConnected(); };
  if (isStale()) {
    WatchedRequests::tellNothingWasSent();
    pad_.focus().beginAnew();
    return false;
  }

  isSubmitting_ = true;
  showBusy();
  // A pad that waits for an answer may have been left as it is, for another one or for the other zone.
  const bool isInUse = platform::isUserActing() || pad_.GetParentFrame()->isActive();
  const bool isAtIt = standsInPad && isInUse;
  PadQuestions questions(pad_, isSecond, isAtIt && !platform::isUserActing(), isAtIt ? QString() : inWords(order));
  OrderTrader who = OrderTrader::current(COrderInputView::trader());
  who.confirms |= order.isUnseen;
  const auto record = Submission(*pad_.description().rules, order, who, questions).run();
  const auto request = record ? requestOf(*record) : std::nullopt;
  const bool isCutOff = request && isStale();  // while they read that nothing was sent, the link may come back
  if (isCutOff) WatchedRequests::tellNothingWasSent();
  if (request) sent_.forgetGivenUp();
  const bool isSent = request && !isCutOff && send(*request);
  if (isSent) {
    sent_.add({*request, *record, standsInPad});
    endNotesOfUnsent(order);
  }
  pad_.sides().showCaptions();
  isSubmitting_ = false;
  pad_.tell(&PadPart::submissionEnded);
  showBusy();
  // The keys that follow begin the next order, however late the answer comes.
  const bool wasRepeat = record && !request;
  if (standsInPad) isSent || wasRepeat ? pad_.focus().FocusAfterEntry() : pad_.focus().beginAnew();
  return isSent;
}

std::optional<QString> OrderSender::requestOf(const OrderRequestRecord& order) {
  switch (pad_.description().rules->form) {
    case OrderCreator::Form::AutoAlgo:
      return pad_.CreateAutoAlgoOrder(order);
    case OrderCreator::Form::Oco:
      return pad_.CreateOCOOrder(order);
    case OrderCreator::Form::Options:
      return pad_.CreateOptionsOrder(order);
    case OrderCreator::Form::Fractional:
      return pad_.CreateFractionalOrder(order);
    case OrderCreator::Form::Plain:
      break;
  }
  return pad_.CreateOrder(order);
}

bool OrderSender::send(const QString& request) {
  if (!orders_.send(request)) return false;
  pad_.tell(&PadPart::orderSent, request);
  return true;
}

void OrderSender::onReply(const CApiReplyData& reply) {
  if (reply.API != u"ORDERS_CREATE") return;
  const std::optional<SentOrder> sent = sent_.take(reply);
  // A part may have sent it again by itself: what the answer clears is still as old as the user's word.
  std::optional<platform::Turn> since;
  if (sent) since.emplace(sent->askedAt);
  const bool isInPad = sent && sent->stoodInForm;
  if (isInPad) isAsLeft_ = reply.element.is("ANSWER");  // which empties the pad
  const bool isTaken = pad_.ask(&PadPart::takeOrderAnswer, reply, isInPad);
  if (isTaken && sent && isReserved_) sent_.add(*sent);  // it will be sent again
  pad_.sides().showCaptions();
  if (isTaken) return;

  const AnswerRules& rules = pad_.description().answers;
  const OrderReply told = tellOrderReply(reply.element, pad_.account(), rules.tellsOddLotPrice, rules.prompt,
                                         requestToName(pad_, reply, isInPad));
  if (!pad_.isOpen()) return;
  if (told == OrderReply::Accepted) return accepted(reply, isInPad);
  if (!isInPad) return;
  doubt();
  switch (told) {
    case OrderReply::Accepted:
      return;
    case OrderReply::PriceRefused:
      return pad_.focus().refuse(PadField::Price);
    case OrderReply::MarketClosed:
      if (rules.pauseWhenPreClosed.count() == 0) return refused();
      pause_.startOnce(rules.pauseWhenPreClosed, [this] { pad_.later([this] { refused(); }); });
      return showBusy();
    case OrderReply::Refused:
      return refused();
  }
}

void OrderSender::accepted(const CApiReplyData& reply, bool clears) {
  if (clears) pad_.ClearPad(true);
  if (pad_.description().answers.tellsSettlement && reply.element.attr("SettleNeg") == u"Y")
    theApp().mainFrame().requestWatch().tellMoneyIsDue(reply);
  CheckOrderServiceReply(reply.element);
}

void OrderSender::refused() {
  showBusy();
  if (pad_.description().answers.returnsToQuantity)
    pad_.focus().moveToUnlocked(PadField::Quantity);
  else
    pad_.focus().FocusAfterEntry();
}
