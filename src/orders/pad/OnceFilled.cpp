#include "orders/pad/OnceFilled.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/AwaitedAnswer.h"
#include "platform/UsersTurn.h"

void OnceFilled::run(std::function<void()> work) {
  work_ = std::move(work);
  wait();
  goOn();
}

void OnceFilled::addStep(std::function<void()> step) {
  steps_.push_back([step = std::move(step), asked = platform::questionTime()] {
    const platform::Turn since(asked);
    step();
  });
  wait();
}

void OnceFilled::wait() {
  askedAt_ = platform::questionTime();
  patience_.startOnce(AwaitedAnswer::kPatience, [this] { drop(); });
}

// The other parts have yet to hear of the answer.
void OnceFilled::onReply(const CApiReplyData&) {
  if (work_ || !steps_.empty()) pad_.later([this] { goOn(); });
}

void OnceFilled::goOn() {
  const OrderDraft order = pad_.draft(pad_.side().value_or(BuySide));
  if (order.awaitsSymbol || order.awaitsPrice) return;
  patience_.stop();
  const platform::Turn since(askedAt_);
  const auto steps = std::exchange(steps_, {});
  if (const auto work = std::exchange(work_, {})) work();
  for (const auto& step : steps) step();
}
