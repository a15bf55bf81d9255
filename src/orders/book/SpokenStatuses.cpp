#include "orders/book/SpokenStatuses.h"

#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/records/COrders.h"
#include "orders/book/OrderColumns.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/SpokenTip.h"

using namespace std::chrono_literals;

void SpokenStatuses::tell(const QSet<COrders*>& changed) {
  changed_ |= changed;
  for (const COrders* order : changed)
    if (!order->CanHide) ordered_[order] = order->OrderQty;
  if (!changed_.isEmpty() && !pause_.isActive()) pause_.startOnce(1s, [this] { speakOfChanged(); });
}

void SpokenStatuses::speakOfChanged() {
  QStringList news;
  for (const COrders* order : std::exchange(changed_, {})) {
    if (!order->isLinked()) continue;
    const QString words = newsOf(*order);
    if (std::exchange(told_[order], words) != words) news << words;
  }
  if (!news.isEmpty()) speak(news.join(u", "), theApp().mainFrame());
}

QString SpokenStatuses::newsOf(const COrders& order) const {
  using namespace OrderColumn;
  const QString status = orderText(Status, order);
  if (order.CumQty == 0) return status + u' ' + orderAndPrice(order);

  const auto inWords = [&order](double quantity) { return u' ' + orderInWords(order.IsBuy, order.Symbol, quantity); };
  const auto at = [&order](int price) { return QStringLiteral(" @ ") + orderText(price, order); };
  const auto also = [&at](int caption, double quantity, int price) {
    return QStringLiteral(", ") + textOf(caption) + u' ' + FormatNumberTrimmed(quantity) + at(price);
  };
  const double rest = ordered_.value(&order, order.OrderQty) - order.CumQty;
  const bool hasEnded = order.CanHide;
  if (hasEnded && rest > 0)
    return textOf(Text::StatusCancelled) + inWords(rest) + at(Price) + also(Text::FillQty, order.CumQty, FillPrice);
  const QString filled = status + inWords(order.CumQty) + at(FillPrice);
  return rest > 0 ? filled + also(Text::LeaveQty, rest, Price) : filled;
}
