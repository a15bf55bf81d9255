#include "orders/book/SpokenStatuses.h"

#include "model/records/COrders.h"
#include "orders/book/OrderColumns.h"

using namespace std::chrono_literals;

SpokenStatuses::SpokenStatuses(QWidget& book) {
  setParent(&book);
  setFixedSize(0, 0);
}

void SpokenStatuses::tell(const QSet<COrders*>& changed) {
  changed_ |= changed;
  if (!changed_.isEmpty() && !pause_.isActive()) pause_.startOnce(1s, [this] { speak(); });
}

void SpokenStatuses::speak() {
  QStringList news;
  for (const COrders* order : std::exchange(changed_, {})) {
    if (!order->isLinked()) continue;
    const QString words = orderText(OrderColumn::Status, *order) + u' ' + orderAndPrice(*order);
    if (std::exchange(told_[order], words) != words) news << words;
  }
  if (news.isEmpty()) return;
  say({});  // the same words may be about another order
  say(news.join(u", "));
}
