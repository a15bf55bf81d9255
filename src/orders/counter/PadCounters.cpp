#include "orders/counter/PadCounters.h"

#include "model/InstrumentKey.h"
#include "net/CApiReplyData.h"
#include "orders/confirm/OrderQuestions.h"
#include "orders/confirm/OrderReply.h"
#include "orders/pad/COrderInputView.h"
#include "orders/pad/PlacedOrders.h"
#include "orders/ticket/OrderChecks.h"
#include "platform/windows/FieldChanges.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/views/InSight.h"

namespace {

constexpr SubmitRules::Check kOddLotChecks[] = {checks::symbolShown, checks::priceGiven, checks::quantityGiven};
constexpr SubmitRules::Check kMartChecks[] = {checks::symbolGiven, checks::symbolShown,   checks::priceGiven,
                                              checks::priceOnTick, checks::quantityGiven, checks::multipleOfLot};
constexpr SubmitRules kOddLotRules{kOddLotChecks, SubmitRules::FastTrader::Told, BuildOddLotOrderRecord};
constexpr SubmitRules kMartRules{kMartChecks, SubmitRules::FastTrader::Told, BuildGreyOrderRecord};

OrderDraft draftOf(const CounterOrder& order) {
  const InstrumentKey stock{order.code, QStringLiteral("HKG")};
  OrderDraft draft;
  draft.side = order.side;
  draft.account = Zone::HongKong.tradingAccount();
  draft.symbolText = stock.code;
  draft.exchangeText = stock.exchange;
  draft.symbol = stock.loaded();
  draft.price = order.price;
  draft.quantity = order.quantity;
  draft.matchingRefNo = order.matchingRefNo;
  draft.counterPartyId = order.counterPartyId;
  draft.greyBroker = order.greyBroker;
  return draft;
}

// Sends orders, and hands all their answers to one function.
class OrderLane : private CApiProcessor {
 public:
  OrderLane(RequestSubject subject, std::function<void(const CApiReplyData&)> onAnswer)
      : onAnswer_(std::move(onAnswer)), requests_(*this, subject) {
    requests_.onChange = [this] { tellChange(); };
    requests_.tellsRefusals = subject == RequestSubject::AutomaticOrder;
  }

  bool send(const PlacedOrder& order) {
    sent_.forgetGivenUp();
    if (!requests_.send(order.request)) return false;
    sent_.add(order);
    tellChange();
    return true;
  }
  const PlacedOrders& sent() const { return sent_; }

  std::function<void()> onChange;

 private:
  void OnApiReply(const CApiReplyData& reply) override {
    sent_.takeAnswered(reply);
    tellChange();
    onAnswer_(reply);
  }
  void tellChange() const {
    if (onChange) onChange();
  }

  const std::function<void(const CApiReplyData&)> onAnswer_;
  WatchedRequests requests_;
  PlacedOrders sent_{requests_};
};

// Tells the fault of an order by hand in a dialog, and leads to its field. For an automatic order, only calls
// `onAutomaticRefused`, since the user does not wait for it.
class CounterQuestions : public OrderQuestions {
 public:
  CounterQuestions(const CProcessorView& window, const OrderCounter& counter, const OrderLane& lane,
                   const CounterOrder& wanted)
      : OrderQuestions(window, Zone::HongKong), counter_(counter), lane_(lane), wanted_(wanted) {}

  bool isNew(const OrderRequestRecord& order) override { return !lane_.sent().findSent(order); }
  void alert(int textId) override {
    if (!wanted_.isAutomatic) return OrderQuestions::alert(textId);
    if (counter_.onAutomaticRefused) counter_.onAutomaticRefused(textOf(textId));
  }
  void focus(PadField field) override {
    using enum OrderCounter::Field;
    if (counter_.onRefused)
      counter_.onRefused(field == PadField::Price ? Price : field == PadField::Quantity ? Quantity : Symbol);
  }

 private:
  QString whyUncertain() const override { return wanted_.isChoiceCertain ? QString() : textOf(Text::IsThisMeant); }

  const OrderCounter& counter_;
  const OrderLane& lane_;
  const CounterOrder& wanted_;
};

class PadCounter : public OrderCounter {
 public:
  PadCounter(CProcessorView& window, QList<const QWidget*> mainFields)
      : window_(window), mainFields_(std::move(mainFields)) {
    byHand_.onChange = [this] {
      if (onSendingChanged) onSendingChanged();
    };
  }

  bool place(const CounterOrder& order) override;
  bool isSending(OrderSide side) const override { return byHand_.sent().isSending(side); }

 private:
  static bool canSend(const CounterOrder& order);
  bool submit(const CounterOrder& order, const OrderTrader& who);
  void tellAnswer(const CApiReplyData& answer);
  void noteAnswer(const XmlNode& answer) const;

  CProcessorView& window_;
  const QList<const QWidget*> mainFields_;
  // After a refusal, the next order by hand is confirmed even if confirmations are off: the user may have typed it
  // before seeing the refusal, and into other fields than they believe.
  bool confirmsNext_ = false;
  OrderCreator creator_;
  OrderLane byHand_{RequestSubject::NewOrder, [this](const CApiReplyData& answer) { tellAnswer(answer); }};
  OrderLane automatic_{RequestSubject::AutomaticOrder,
                       [this](const CApiReplyData& answer) { noteAnswer(answer.element); }};
};

// False from the loss of the link until everything has been loaded again: accounts and ticks are unknown until then.
bool PadCounter::canSend(const CounterOrder& order) {
  if (theApp().isConnected() && theModel().AllLoaded) return true;
  if (!order.isAutomatic) WatchedRequests::tellNothingWasSent();
  return false;
}

bool PadCounter::place(const CounterOrder& order) {
  if (!canSend(order)) return false;
  OrderTrader who = OrderTrader::current(COrderInputView::trader());
  if (order.isAutomatic) {
    who.confirms = false;
    return submit(order, who);
  }
  if (!who.confirms && !ensureInSight(window_, mainFields_)) return false;
  who.confirms |= std::exchange(confirmsNext_, false) || !order.isChoiceCertain;
  return submit(order, who);
}

bool PadCounter::submit(const CounterOrder& order, const OrderTrader& who) {
  OrderLane& lane = order.isAutomatic ? automatic_ : byHand_;
  CounterQuestions questions(window_, *this, lane, order);
  const SubmitRules& rules = order.kind == CounterOrder::Kind::OddLot ? kOddLotRules : kMartRules;
  const OrderDraft draft = draftOf(order);
  const auto record = Submission(rules, draft, who, questions).run();
  if (!record || !canSend(order)) return false;
  if (order.isStillWanted && !order.isStillWanted()) return questions.alert(Text::OrdersHaveChanged), false;
  const auto request = creator_.create(*record, rules.form, COrderInputView::creationTerms());
  return request && lane.send({.draft = draft, .request = *request, .record = *record});
}

void PadCounter::noteAnswer(const XmlNode& answer) const {
  const QString why = refusalText(answer);
  if (why.isEmpty()) return;
  qWarning() << "Automatic trading:" << why;
  if (onAutomaticRefused) onAutomaticRefused(why);
}

void PadCounter::tellAnswer(const CApiReplyData& answer) {
  const bool isAccepted = answer.element.is("ANSWER");
  confirmsNext_ |= !isAccepted;
  if (!platform::mayRefill(window_)) return;  // the user has begun the next order
  if (isAccepted && onAccepted) onAccepted();
  if (!isAccepted && onRefused) onRefused(Field::Price);
}

}  // namespace

std::unique_ptr<OrderCounter> PadCounters::open(CProcessorView& window, QList<const QWidget*> mainFields) {
  return std::make_unique<PadCounter>(window, std::move(mainFields));
}
