#include "orders/pad/OnceFilled.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/AwaitedAnswer.h"
#include "platform/UsersTurn.h"

namespace {

std::function<void()> asNewAsNow(std::function<void()> work) {
  return [work = std::move(work), asked = platform::questionTime()] {
    const platform::Turn since(asked);
    work();
  };
}

}  // namespace

void OnceFilled::run(std::function<void()> work) {
  work_ = std::move(work);
  wait();
  goOn();
}

void OnceFilled::addStep(std::function<void()> step) {
  steps_.push_back(asNewAsNow(std::move(step)));
  wait();
}

void OnceFilled::askFirst(std::function<void()> question) {
  questions_.push_back(asNewAsNow(std::move(question)));
  watch();
}

void OnceFilled::wait() {
  askedAt_ = platform::questionTime();
  watch();
}

void OnceFilled::watch() {
  patience_.startOnce(AwaitedAnswer::kPatience, [this] { drop(); });
}

// The other parts have yet to hear of the answer.
void OnceFilled::onReply(const CApiReplyData&) {
  if (isWaiting()) pad_.later([this] { goOn(); });
}

void OnceFilled::goOn() {
  const OrderDraft order = pad_.draft(pad_.side().value_or(BuySide));
  if (order.awaitsSymbol || order.awaitsPrice) return;
  if (const auto questions = std::exchange(questions_, {}); !questions.empty()) {
    for (const auto& ask : questions) ask();
    return goOn();
  }
  patience_.stop();
  const platform::Turn since(askedAt_);
  const auto steps = std::exchange(steps_, {});
  if (const auto work = std::exchange(work_, {})) work();
  for (const auto& step : steps) step();
}
