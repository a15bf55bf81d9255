#include "orders/pad/OnceFilled.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/AwaitedAnswer.h"
#include "platform/UsersTurn.h"

void OnceFilled::run(OrderSide side, double share, std::function<void()> find) {
  most_ = {side, share, std::move(find), platform::questionTime()};
  wait();
  goOn();
}

void OnceFilled::addStep(PadField number, bool up) {
  steps_.push_back({number, up, platform::questionTime()});
  wait();
}

// The same code is looked up again when an order is placed and its first answer is overdue.
void OnceFilled::codeTyped() {
  if (pad_.typedInstrument() != instrument_) drop();
}

void OnceFilled::wait() {
  instrument_ = pad_.typedInstrument();
  patience_.startOnce(AwaitedAnswer::kPatience, [this] { drop(); });
}

void OnceFilled::drop() {
  most_.reset();
  steps_.clear();
}

bool OnceFilled::isTypedSince(PadField number, std::chrono::milliseconds then) const {
  const platform::Turn since(platform::Turn::Others, then);
  return pad_.fields().number(number).isTheUsers();
}

// An order that is placed before the answers have come takes the waiting work along.
void OnceFilled::addTo(OrderDraft& order) {
  if (most_ && !isTypedSince(PadField::Quantity, most_->askedAt)) order.awaitShare(most_->side, most_->share);
  for (const Step& step : steps_) {
    if (isTypedSince(step.number, step.askedAt)) continue;
    const int by = step.up ? 1 : -1;
    if (step.number == PadField::Price)
      order.awaits.priceSteps += by;
    else if (step.number == PadField::Quantity)
      order.awaits.lotSteps += by;
    else
      order.awaits.onlyByFields = true;
  }
}

// Goes on later, since other parts have yet to handle this reply.
void OnceFilled::onReply(const CApiReplyData&) {
  if (most_ || !steps_.empty()) pad_.later([this] { goOn(); });
}

void OnceFilled::goOn() {
  const Awaited awaited = pad_.draft(pad_.side().value_or(BuySide)).awaits;
  if (awaited.symbol || awaited.price) return;
  patience_.stop();
  const auto steps = std::exchange(steps_, {});
  // A quantity that was typed since the key counts: an order would otherwise wait for the largest one, and take it.
  if (const auto most = std::exchange(most_, {}); most && !isTypedSince(PadField::Quantity, most->askedAt)) {
    const platform::Turn since(most->askedAt);
    most->find();
  }
  for (const Step& step : steps) {
    const platform::Turn since(step.askedAt);
    pad_.fields().step(step.number, step.up);
  }
}
