#include "orders/pad/OrderSender.h"

#include "orders/confirm/OrderQuestions.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OnceFilled.h"
#include "orders/pad/OrdersOnTheirWay.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/PriceKeys.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/ServiceConsent.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/CChildFrame.h"

namespace {

constexpr std::chrono::seconds kPatience(1);

bool isIncomplete(const OrderDraft& order) { return order.awaitsSymbol || order.awaitsPrice || order.awaitsQuantity; }

QString inWords(const OrderDraft& order) {
  return orderInWords(order.side == BuySide, order.symbolText, order.quantity, order.amount);
}

QString unsent(const OrderDraft& order, int why) { return inWords(order) + u'\n' + textOf(why); }

// Beside what the user is at by now, in another window.
void tellUnsent(const OrderDraft& order) {
  const int why = isIncomplete(order) ? Text::SymbolAwaited
                  : order.symbol      ? Text::FieldsJustFilled
                                      : Text::InvalidSymbol;
  CInformationDlg::TellAside(Text::Alert, unsent(order, why), look::Icon::Warning);
}

// They ask for the order again.
void endNotesOfUnsent(const OrderDraft& order) {
  for (const int why : {Text::SymbolAwaited, Text::FieldsJustFilled}) CInformationDlg::EndAside(unsent(order, why));
  CInformationDlg::EndAside(textOf(Text::PlaceAgainWithConsent));
}

class PadQuestions : public OrderQuestions {
 public:
  PadQuestions(COrderTicketView& pad, bool isSecond, bool isExpected, const QString& gone)
      : OrderQuestions(pad, pad.zone(), gone), pad_(pad), isSecond_(isSecond), isExpected_(isExpected) {}

  // An impatient second press places nothing. One that has been entered anew may be meant as another; so may one after
  // which the user was sent to look for the first.
  bool isNew(const OrderRequestRecord& order) override {
    if (isSecond_) return true;
    SentOrders& sent = pad_.sender().sent();
    const SentOrder* awaited = sent.find(order);
    const SentOrder* same = awaited ? awaited : sent.findInDoubt(order);
    if (!same) return true;
    if (awaited && platform::isUntouchedSince(pad_, awaited->askedAt)) {
      sent.pressDropped(order.side == SellSide ? SellSide : BuySide);
      pad_.focus().FocusAfterEntry();  // a second click has taken the keyboard to the button
      return false;
    }
    CMessageDlg question;
    question.SetTitleAndText(Text::PlaceOrderTitle,
                             requestInWords(same->request) + u'\n' + textOf(Text::SameOrderOnItsWay));
    question.m_bEnterConfirms = false;  // the second press of who has pressed twice
    return question.DoModal();
  }
  void focus(PadField field) override {
    if (pad_.isOpen() && order_.isEmpty()) pad_.focus().refuse(field);
  }
  void setNumber(PadField field, double value) override {
    if (!order_.isEmpty() || !platform::mayRefill(pad_)) return;  // the next order's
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

bool OrderSender::isSending(std::optional<OrderSide> side) const {
  const auto* priceKeys = pad_.find<PriceKeys>();
  return sent_.hasAny(side) || pad_.onTheirWay().hasAny(side) || (priceKeys && priceKeys->isSending(side));
}

void OrderSender::showBusy() { pad_.sides().showButtons(); }

QString OrderSender::unfinishedWork() const { return isReserved_ ? textOf(Text::WaitingOrderStopped) : QString(); }

void OrderSender::tellGivenUp(QStringList orders, int why, std::chrono::milliseconds placedAt) const {
  const QString text = (orders << textOf(why)).join(u'\n');
  if (platform::isUntouchedSince(pad_, placedAt)) return CAlertDlg::ShowOnce(0, text);
  CInformationDlg::TellAside(Text::OrderNotPlaced, text, look::Icon::Warning);
}

void OrderSender::setReserved(bool reserved) {
  if (std::exchange(isReserved_, reserved) != reserved) pad_.fields().setResting(reserved);
  showBusy();
}

void OrderSender::cleared() {
  awaited_.reset();
  refusedAt_.reset();
  leftAt_.reset();
  remains_.reset();
  pause_.stop();
  showBusy();
}

// The order that waits for its instrument can't be shown any more.
void OrderSender::codeTyped() {
  if (!awaited_) return;
  awaited_.reset();
  pad_.later([] { CAlertDlg::Show(Text::WentOnBeforeConfirmation); });
}

void OrderSender::orderHandedIn(const OrderFillRequest& order) {
  priceHandedIn();
  if (awaited_ && awaited_->code != order.symbol) codeTyped();
}

bool OrderSender::press(const OrderDraft& order) {
  if (isBusy()) return false;
  const auto* priceKeys = pad_.find<PriceKeys>();
  const bool isRepeat = priceKeys && priceKeys->isRepeat(order);
  if (isRepeat) sent_.pressDropped(order.side);
  const bool isDropped = isRepeat || isSecondTap(order);
  const bool isLastOne = !isDropped && !sent_.hasAny(order.side) && sent_.isStillMeant(order.side, pad_);
  if (isLastOne) pad_.sides().sayJustPlaced(order.side);
  if (isDropped || isLastOne) {
    pad_.focus().FocusAfterEntry();  // as after the first press
    return false;
  }
  const bool isPlaced = place(order);
  notePress();
  return isPlaced;
}

bool OrderSender::isKeyForLastOrder() const {
  return platform::Application::presses() == pressed_.number + 1 && platform::steadyNow() - pressed_.at < kPatience;
}

bool OrderSender::place(const OrderDraft& order) {
  if (isBusy()) return false;
  const bool isAnother = awaited_ && (awaited_->code != order.symbolText || awaited_->side != order.side ||
                                      !platform::isUntouchedSince(pad_, awaited_->askedAt));
  if (isAnother) codeTyped();
  awaited_.reset();
  // The order of a price key comes as late as the price. Whoever has done nothing since waits for its confirmation.
  const bool isLate = !platform::isUserActing() && pad_.GetParentFrame()->isActive() && platform::mayRefill(pad_);
  if (!isIncomplete(order) || !theApp().isConnected()) return submit(order, isLate ? Press::Awaited : Press::First);
  if (!options().confirmPlace && !mayNumberBeAstray()) return placeEarly(order);
  awaited_ = {order.side, order.symbolText, platform::Application::presses()};
  patience_.startOnce(kPatience, [this] { pad_.later([this] { placeAwaited(); }); });
  return false;
}

// A finger that trembles, or has not seen yet that the order has gone: that something is missing in the emptied pad
// would read as if nothing had been sent.
bool OrderSender::isSecondTap(const OrderDraft& order) const {
  if (!emptiedAt_ || platform::steadyNow() - *emptiedAt_ > kPatience) return false;
  const bool lacksSize = order.quantity == 0 && order.amount == 0, lacksPrice = order.price == 0 && pad_.takesPrice();
  return (order.symbolText.isEmpty() || lacksSize || lacksPrice) && platform::isUntouchedSince(pad_, *emptiedAt_);
}

// What a price key fills in, and what the user has typed, is what they mean: so much may come later. Anything else they
// have not seen.
bool OrderSender::placeEarly(const OrderDraft& order) {
  if (pad_.find<OnceFilled>()->isWaiting()) return submit(order);  // steps of a number, for one
  if (pad_.onTheirWay().keep(order)) {
    pad_.focus().FocusAfterEntry();
    return true;
  }
  auto* priceKeys = pad_.find<PriceKeys>();
  const bool isPriced = order.awaitsPrice && !order.awaitsQuantity && priceKeys && priceKeys->sendAwaited(order.side);
  return !isPriced && submit(order);
}

// The confirmation shows what has come. After another key or click the order may not be meant any more, and where the
// user clicks elsewhere, it would come up under that hand. Who has only pressed Enter too early is asked now.
void OrderSender::placeAwaited() {
  if (!awaited_) return;
  const Awaited asked = *std::exchange(awaited_, {});
  patience_.stop();
  // What runs now answers the code. The order is as new as the user's word, and so are the price and quantity in it.
  const platform::Turn since(asked.askedAt);
  if (!theApp().isConnected()) return WatchedRequests::tellNothingWasSent();
  const OrderDraft order = pad_.draft(asked.side);
  const bool isInUse = pad_.GetParentFrame()->isActive();
  const bool isStillHere = isInUse && platform::isUntouchedSince(pad_, asked.askedAt);
  const bool hasGoneOn = asked.press != platform::Application::presses() && !isStillHere;
  if (hasGoneOn && order.symbolText != asked.code) return CAlertDlg::Show(Text::WentOnBeforeConfirmation);
  if (hasGoneOn && !isInUse) return tellUnsent(order);
  if (hasGoneOn && order.symbol && !isIncomplete(order)) return CAlertDlg::Show(Text::FieldsJustFilled);
  if (!isBusy()) submit(order, hasGoneOn ? Press::First : Press::Awaited);
}

void OrderSender::placeAgain(const OrderDraft& order) {
  if (isBusy()) return;
  order.awaitsSymbol ? pad_.onTheirWay().keepAgain(order) : void(submit(order, Press::Second));
}

void OrderSender::nextBegun() {
  if (const auto ordered = isBusy() ? std::nullopt : sent_.leaveForm()) return pad_.clearAfter(*ordered);
  if (const auto ordered = std::exchange(remains_, {})) return pad_.clearAfter(*ordered);
  const bool hasNumbers = pad_.price().isTyped() || pad_.quantity().isTyped();
  if (pad_.fields().focused() == PadField::Symbol && hasNumbers && pad_.symbol())
    leftAt_ = platform::steadyNow() - std::chrono::milliseconds(1);  // what is typed now counts as a change
}

// A refusal has taken the keyboard to a field: whoever does not look up, and goes on with the next order, or with a
// smaller quantity, may type that there. In the middle of an order, a click or another side takes it to the code: they
// may type the quantity there.
bool OrderSender::mayNumberBeAstray() const {
  using enum PadField;
  if (pad_.missedKeys().mayCodeBeNumber()) return true;
  const auto isTouched = [this](PadField field, std::chrono::milliseconds since) {
    const QWidget* editor = pad_.editorOf(field);
    return editor && !platform::isUntouchedSince(*editor, since);
  };
  const auto isTypedSinceLeft = [this](const CFloatEdit& number) { return number.isTypedSince(*leftAt_); };
  if (leftAt_ && isTouched(Symbol, *leftAt_) && !isTypedSinceLeft(pad_.price()) && !isTypedSinceLeft(pad_.quantity()))
    return true;
  if (!refusedAt_ || isTouched(Symbol, *refusedAt_)) return false;
  return isTouched(ledTo_ == &pad_.price() ? Price : Quantity, *refusedAt_);
}

bool OrderSender::submit(const OrderDraft& order, Press press) {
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
  const bool standsInPad = platform::mayRefill(pad_);
  // A pad that waits for an answer may have been left as it is, for another one or for the other zone.
  const bool isInUse = platform::isUserActing() || pad_.GetParentFrame()->isActive();
  const QString gone = standsInPad && isInUse ? QString() : inWords(order);
  PadQuestions questions(pad_, press == Press::Second, press == Press::Awaited, gone);
  OrderTrader who = OrderTrader::current(COrderInputView::trader());
  who.confirms |= order.mayBeAstray || mayNumberBeAstray();
  const auto record = Submission(*pad_.description().rules, order, who, questions).run();
  const auto request = record ? requestOf(*record) : std::nullopt;
  const bool isCutOff = request && isStale();  // while they read that nothing was sent, the link may come back
  if (isCutOff) WatchedRequests::tellNothingWasSent();
  if (request) sent_.forgetGivenUp();
  const bool isSent = request && !isCutOff && send(*request);
  if (isSent) {
    sent_.add({*request, *record, standsInPad});
    remains_.reset();
    refusedAt_.reset();
    leftAt_.reset();
    endNotesOfUnsent(order);
  }
  pad_.sides().showCaptions();
  isSubmitting_ = false;
  if (platform::isUserActing()) notePress();  // else the last one may be of the next order
  pad_.tell(&PadPart::submissionEnded);
  showBusy();
  // The keys that follow begin the next order, however late the answer comes.
  const bool wasRepeat = record && !request;
  isSent || wasRepeat ? pad_.focus().FocusAfterEntry() : pad_.focus().beginAnew();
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
  if (awaited_)  // the other parts have yet to hear of it
    pad_.later([this] {
      if (awaited_ && !isIncomplete(pad_.draft(awaited_->side))) placeAwaited();
    });
  if (reply.API != u"ORDERS_CREATE") return;
  const std::optional<SentOrder> sent = sent_.take(reply);
  // A part may have sent it again by itself: what the answer clears is still as old as the user's word.
  std::optional<platform::Turn> since;
  if (sent) since.emplace(sent->askedAt);
  const bool isInPad = (!sent || sent->stoodInForm) && platform::mayRefill(pad_);
  const bool isTaken = pad_.ask(&PadPart::takeOrderAnswer, reply, isInPad);
  if (isTaken && sent && isReserved_) sent_.add(*sent);  // it will be sent again
  pad_.sides().showCaptions();
  if (isTaken) return;

  const AnswerRules& rules = pad_.description().answers;
  const OrderReply told = tellOrderReply(reply.element, pad_.account(), rules.tellsOddLotPrice, rules.prompt,
                                         requestToName(pad_, reply, isInPad));
  if (!pad_.isOpen()) return;
  if (told != OrderReply::Accepted) sent_.refused();
  if (told == OrderReply::Accepted && sent) sent_.accepted(*sent);
  if (told == OrderReply::Accepted && sent && sent->stoodInForm && !isInPad) remains_ = sent->askedAt;
  if (told == OrderReply::Accepted) return accepted(reply, isInPad);
  if (!isInPad) return;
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
  if (clears) {
    pad_.ClearPad(true);
    emptiedAt_ = platform::steadyNow();
  }
  if (pad_.description().answers.tellsSettlement && reply.element.attr("SettleNeg") == u"Y") tellMoneyIsDue(reply);
  CheckOrderServiceReply(reply.element);
}

void OrderSender::refused() {
  showBusy();
  if (pad_.description().answers.returnsToQuantity)
    pad_.focus().moveToUnlocked(PadField::Quantity);
  else
    pad_.focus().FocusAfterEntry();
  noteRefusal();
}

void OrderSender::noteRefusal() {
  ledTo_ = pad_.focusWidget();
  (ledTo_ == pad_.editorOf(PadField::Symbol) ? leftAt_ : refusedAt_) = platform::steadyNow();
}
