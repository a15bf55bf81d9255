#include "orders/pad/OrderSender.h"

#include "model/ModelChanges.h"
#include "model/options/CurrentOptions.h"
#include "net/CApiReplyData.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderCompleter.h"
#include "orders/pad/OrdersInDoubt.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadQuestions.h"
#include "orders/pad/PadTrace.h"
#include "orders/pad/SideChoice.h"
#include "orders/pad/UnsentOrders.h"
#include "orders/parts/ClearButton.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/PressStages.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ServiceConsent.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CChildFrame.h"
#include "web/WebPage.h"

OrderSender::OrderSender(COrderTicketView& pad) : PadPart(pad), requests_(pad, RequestSubject::NewOrder) {
  requests_.tellsRefusals = true;  // a part of the pad may place the refused order again
  requests_.onChange = [this] {
    showBusy();
    pad_.sides().showCaptions();
    if (requests_.doubt().isEmpty()) return;
    theApp().m_features.get<OrdersInDoubt>().add(orders_);
    pad_.tell(&PadPart::orderInDoubt);
    clearIfListed();
  };
  // An order whose confirmation had to wait goes on when the user's hand has left the pad or rests, or when the dialog
  // over the pad has closed. If the user is in another window by then, the order is given up.
  const auto goOn = [this] {
    const platform::Turn byItself(platform::Turn::Others);
    sendWholeLater();
  };
  connect(&platform::Application::hand(), &platform::Hand::left, this, goOn);
  connect(qApp, &QApplication::focusChanged, this, [this, goOn] {
    if (pad_.isOpen()) goOn();
  });
}

bool OrderSender::isBusy() const { return isSubmitting_ || isReserved_; }

void OrderSender::showBusy() { pad_.sides().showButtons(); }

QString OrderSender::unfinishedWork() const { return isReserved_ ? textOf(Text::WaitingOrderStopped) : QString(); }

void OrderSender::setReserved(bool reserved) {
  if (std::exchange(isReserved_, reserved) != reserved) pad_.fields().setResting(reserved);
  showBusy();
}

void OrderSender::cleared() {
  trustNext();
  pause_.stop();
  refused_.reset();
  showBusy();
}

// Gives up what the pad still shows: waiting orders, and one whose refusal the user can have seen. Orders that the pad
// no longer shows stay: the user has cleared the next one.
void OrderSender::givenUp() {
  if (refused_ && !pause_.isActive()) CInformationDlg::EndAside(topicOf(refused_->request));
  const auto waiting = orders_.takeWaiting(&PlacedOrder::standsInPad);
  orders_.leavePad();
  isClearedByAnswer_ = false;
  pad_.later([this, waiting] { tellUnsent(pad_, waiting); });
}

void OrderSender::opened() {
  for (QWidget* child : pad_.findChildren<QWidget*>()) child->installEventFilter(this);
}

// A click on a control begins the next order. One on an order button or Clear does not: it may be for the last order.
bool OrderSender::eventFilter(QObject* control, QEvent* event) {
  if (event->type() != QEvent::MouseButtonPress) return false;
  auto* widget = static_cast<QWidget*>(control);
  const auto* clear = pad_.find<ClearButton>();
  const bool isForLast = pad_.sides().buttons().contains(widget) || (clear && clear->button == widget);
  if (pad::isControl(*widget) && !isForLast) {
    beginNext();
    pad_.keys().notePress();
  }
  return false;
}

bool OrderSender::hasInPad(std::optional<OrderSide> side) const {
  const bool isJustRefused = refused_ && pause_.isActive() && (!side || side == refused_->draft.side);
  return isJustRefused || orders_.hasInPad(side);
}

bool OrderSender::isSamePress(OrderSide side, const std::optional<MarketPriceRequestContext>& priceKey) const {
  if (priceKey && priceKey != lastPriceKey_) return false;
  if (hasInPad(side)) return true;
  // The answer has cleared the pad. A message about an empty field would read as if nothing had been sent.
  const bool lacksPrice = !priceKey && pad_.takesPrice() && pad_.price().value() == 0;
  return isClearedByAnswer_ && (pad_.typedInstrument().code.isEmpty() || pad_.quantity().value() == 0 || lacksPrice);
}

void OrderSender::beginNext() {
  if (isBusy()) return;
  isClearedByAnswer_ = false;
  const bool showsLast = hasInPad();
  orders_.leavePad();
  if (!showsLast) return;
  pad_.emptyFields(true);
  pad_.focus().selectFocusedText();  // the next key replaces what the field has kept
}

// The order of the steps counts:
// 1. While an order is being confirmed, the press is dropped.
// 2. So is a repeated press, before its draft can replace what is known of the first.
// 3. The draft takes over why it must be shown, before it leaves the fields.
// 4. A whole order is confirmed at once, after those that were placed before it.
// 5. Any other is completed as it stands now. The keyboard moves first: the next keys are for the next order.
bool OrderSender::place(OrderDraft order, const std::optional<MarketPriceRequestContext>& priceKey) {
  if (isBusy()) return false;
  if (!order.isSecond && isSamePress(order.side, priceKey)) {
    qCDebug(pressLog, "the same order once more, with nothing entered since, is the same press");
    pad_.focus().FocusAfterEntry();  // as after the first press
    return false;
  }
  lastPriceKey_ = priceKey;
  if (WebPage::isAnswerDue()) showNextFor(kClickedPriceAwaited);  // the pad shows the order before
  if (nextShownFor_) order.showFor(*nextShownFor_);
  if (order.isWhole() || order.awaits.onlyByFields) {
    sendWhole();  // earlier orders may still wait for their confirmation
    return pad_.isOpen() && confirmAndSend(order, true);
  }
  if (!theApp().isConnected()) return WatchedRequests::tellNothingWasSent(), false;
  trustNext();  // the draft keeps the reason
  orders_.add({.draft = order, .expected = theApp().mainFrame().requestWatch().expectOrder(pad_.zone())});
  pad_.focus().FocusAfterEntry();  // the next keys are for the next order
  pad_.find<OrderCompleter>()->completeAll();
  sendWhole();
  return true;
}

// Oldest first. While another order is being confirmed, they wait.
void OrderSender::sendWhole() {
  while (!isBusy()) {
    auto waiting = orders_.waiting();
    const auto next = std::ranges::find_if(waiting, [](const PlacedOrder& one) { return one.draft.isWhole(); });
    if (next == waiting.end()) break;
    const bool isShown = currentOptions().confirmPlace || next->draft.shownFor;
    // The confirmation would take the keys of the next order, or those that answer the other dialog.
    const bool isOtherOpen = pad_.isInUse() && platform::frontDialog();
    if (isShown && (pad_.isBeingFilled() || isOtherOpen)) break;
    const PlacedOrder one = orders_.take(*next);
    const platform::Turn since(one.placedAt);
    // The user works in another window: the order is given up rather than confirmed there.
    if (isShown && !pad_.isInUse()) {
      tellUnsent(pad_, {one});
    } else {
      const ShowReason* const why = nextShownFor_;  // about the next order, though the confirmation of this one ends it
      confirmAndSend(one.draft, one.standsInPad);
      if (!nextShownFor_) nextShownFor_ = why;
    }
  }
  pad_.sides().showCaptions();
}

void OrderSender::sendWholeLater() {
  if (!orders_.waiting().empty()) pad_.later([this] { sendWhole(); });
}

bool OrderSender::confirmAndSend(const OrderDraft& order, bool standsInPad) {
  pad_.focus().unmarkRefused();
  // True from a lost link until all data have been loaded again. Until then, ticks, fees and new codes are unknown.
  const auto isStale = [&order] { return order.symbol ? !order.symbol->isLinked() : !theApp().isConnected(); };
  if (isStale()) {
    WatchedRequests::tellNothingWasSent();
    pad_.focus().selectFocusedText();
    return false;
  }

  isSubmitting_ = true;
  showBusy();
  PadQuestions questions(pad_, order, standsInPad && pad_.isInUse());
  OrderTrader who = OrderTrader::current(COrderInputView::trader());
  if (order.shownFor) PadTrace::note(pad_, "Order is shown", QString::fromLatin1(order.shownFor->name));
  who.confirms |= order.shownFor != nullptr;
  const auto record = Submission(*pad_.description().rules, order, who, questions).run();
  const auto request = record ? requestOf(*record) : std::nullopt;
  const bool isCutOff = request && isStale();  // noted now: the link may come back while the user reads the message
  if (isCutOff) WatchedRequests::tellNothingWasSent();
  if (request) orders_.forgetGivenUp();
  const bool isSent = request && !isCutOff && sendRequest(*request);
  if (isSent) {
    orders_.add({.draft = order, .standsInPad = standsInPad, .request = *request, .record = *record});
    CInformationDlg::EndAside(inWords(order));  // that it was not sent
    CInformationDlg::EndAside(textOf(Text::PlaceAgainWithConsent));
    const auto before = standsInPad ? std::exchange(refused_, {}) : std::nullopt;
    const bool isMended = before && before->draft.side == order.side && before->draft.symbol == order.symbol;
    if (isMended) CInformationDlg::EndAside(topicOf(before->request));
  }
  pad_.sides().showCaptions();
  isSubmitting_ = false;
  pad_.tell(&PadPart::submissionEnded);
  sendWholeLater();
  showBusy();
  // The next keys are for the next order, however late the answer comes.
  if (standsInPad) isSent ? pad_.focus().FocusAfterEntry() : pad_.focus().selectFocusedText();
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

bool OrderSender::sendRequest(const QString& request) {
  if (!requests_.send(request)) return false;
  pad_.tell(&PadPart::orderSent, request);
  return true;
}

void OrderSender::onReply(const CApiReplyData& reply) {
  if (reply.API != u"ORDERS_CREATE") return;
  const std::optional<PlacedOrder> sent = orders_.takeAnswered(reply);
  if (reply.requestText) theApp().m_features.get<OrdersInDoubt>().settle(*reply.requestText);
  // The answer counts from when the order was placed: what the user has typed since is not cleared.
  std::optional<platform::Turn> since;
  if (sent) since.emplace(sent->placedAt);
  const bool isInPad = sent && sent->standsInPad, isAccepted = reply.element.is("ANSWER");
  if (isInPad) isClearedByAnswer_ = isAccepted;
  const bool isTaken = pad_.ask(&PadPart::takeOrderAnswer, reply);
  if (isTaken && sent && isReserved_) orders_.add(*sent);  // the part will send it again
  pad_.sides().showCaptions();
  if (isTaken) return;
  isAccepted ? accepted(reply, isInPad) : refused(reply, sent);
}

void OrderSender::accepted(const CApiReplyData& reply, bool clears) {
  if (clears) pad_.ClearPad(true);
  if (pad_.description().answers.tellsSettlement && reply.element.attr("SettleNeg") == u"Y")
    theApp().mainFrame().requestWatch().tellMoneyIsDue(reply);
  CheckOrderServiceReply(reply.element);
}

void OrderSender::modelChanged(const ModelChanges& changes) {
  if (changes.orderLists || !changes.orders.empty()) clearIfListed();
}

void OrderSender::clearIfListed() {
  const auto isListed = [](const PlacedOrder& sent) {
    OwnOrders& own = theApp().mainFrame().requestWatch().ownOrders();
    return sent.standsInPad && own.fateOf(sent.request) == OwnOrders::Fate::Listed;
  };
  auto sent = orders_.sent();
  const auto listed = std::ranges::find_if(sent, isListed);
  if (listed == sent.end()) return;
  const platform::Turn since(listed->placedAt);  // as for an answer: what the user has typed since is not cleared
  orders_.leavePad();
  isClearedByAnswer_ = true;
  pad_.ClearPad(true);
}

// Tells of the refusal, and leaves the keyboard at the next code, which the user may be about to type. An order that
// the fields still show can be mended there once the user can have seen the refusal: a key that they press sooner
// begins the next order, as after any other order.
void OrderSender::refused(const CApiReplyData& reply, const std::optional<PlacedOrder>& sent) {
  const bool isPriceTooFar = pad_.description().answers.tellsOddLotPrice && isOddLotPriceRefused(reply.element);
  theApp().mainFrame().requestWatch().tellRefusal(reply, isPriceTooFar ? Text::OddLotPriceTooFar : 0);
  if (!sent || !sent->standsInPad) return;
  refused_ = sent;
  pause_.startOnce(platform::kTimeToSee, [this, answer = reply.element] {
    pad_.later([this, answer] {
      if (refused_) offerService(answer);
    });
  });
}

// Offers the service that a refused order needs, if it was refused for that.
void OrderSender::offerService(const XmlNode& refusal) {
  const CServices* service = pad_.isInUse() ? serviceAskedFor(refusal, pad_.account()) : nullptr;
  if (service) pad_.description().answers.prompt(*service, *pad_.account(), topicOf(refused_->request));
}
