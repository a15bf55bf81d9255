#include "orders/pad/OnceFilled.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/AwaitedAnswer.h"
#include "platform/UsersTurn.h"

void OnceFilled::run(std::function<void()> work) {
  work_ = std::move(work);
  askedAt_ = platform::questionTime();
  patience_.startOnce(AwaitedAnswer::kPatience, [this] { drop(); });
  goOn();
}

// The other parts have yet to hear of the answer.
void OnceFilled::onReply(const CApiReplyData&) {
  if (work_) pad_.later([this] { goOn(); });
}

void OnceFilled::goOn() {
  const OrderDraft order = pad_.draft(pad_.side().value_or(BuySide));
  if (!work_ || order.awaitsSymbol || order.awaitsPrice) return;
  patience_.stop();
  const platform::Turn since(askedAt_);
  std::exchange(work_, {})();
}
