#include "account/history/COrdersHistoryView.h"

#include <QApplication>

#include "account/view/Columns.h"
#include "controls/edit/SelectAllEdit.h"
#include "core/Numbers.h"
#include "core/XmlElement.h"
#include "model/MarketTime.h"
#include "model/records/CodeText.h"
#include "platform/Clock.h"
#include "resources/Text.h"

namespace {

// Up to the later one of the market's day and Hong Kong's. After midnight here, New York is still at the day before,
// but the server lists each order under its time in Hong Kong.
SpanChoice lastWeek(Zone zone) {
  const QDate today = std::max(tradingDayOf(zone), platform::hongKongNow().date());
  const DateSpan week{today.addDays(-7), today};
  return {week, week};
}

QString sideName(const COrdersHistory& step) {
  static constexpr CodeText sides[] = {{"B", Text::Buy}, {"S", Text::Sell}};
  return textOfCode(sides, step.Side, step.Side);
}

std::vector<ColumnSpec<COrdersHistory>> orderStepColumns(Zone zone) {
  using H = COrdersHistory;
  using C = Columns<H>;
  const auto counted = [](int title, int width, QString H::*number) {
    return C::sortedBy([=](const H& step) { return leadingDouble(step.*number); }, C::text(title, width, number));
  };
  C::Spec price = C::number(Text::Price, 80, &H::Price, zone.priceDecimals());
  price.csv = [zone](const H& step) { return fixedText(step.Price, zone.priceDecimals()); };
  C::Spec side = C::text(Text::BuySell, 70, sideName);
  side.csv = &H::Side;
  return C::numbered({
      counted(Text::OrderNo, 80, &H::OrderNo),
      counted(Text::SeqNo, 62, &H::SeqNo),
      C::text(Text::OrderAction, 94, &H::Action),
      price,
      C::quantity(Text::Quantity, 76, &H::Qty),
      C::time(Text::ActionDateTime, 134, &H::ActionDateTime, FormatDateTime),
      C::text(Text::Comment, 110, &H::Comment),
      C::text(Text::AccountId, 80, &H::AccountID),
      C::text(Text::AccountType, 92, &H::AccountType),
      C::text(Text::Exchange, 72, &H::Exchange),
      C::text(Text::Symbol, 75, &H::Symbol),
      side,
  });
}

}  // namespace

COrdersHistoryView::COrdersHistoryView(Zone zone)
    : HistoryView(zone, {1042, 360}, Text::OrdersHistoryTitle, orderStepColumns(zone)),
      orderNo_(new SelectAllEdit),
      days_([zone] { return lastWeek(zone); }) {
  orderNo_->setFixedWidth(100);
  allowDigitsOnly(*orderNo_);
  days_.from->setEnabled(false);
  days_.to->setEnabled(false);
  addField(Text::OrderNo, orderNo_);
  addField(Text::FromDate, days_.from);
  addField(Text::ToDate, days_.to);
  addRefreshButton();
  addExportButton(QStringLiteral("Orders History.csv"));
  addList(list_);
  setFocusProxy(orderNo_);
}

QString COrdersHistoryView::request(const TradingAccount& account) const {
  return XmlElement("ORDERS_HISTORY_EXPORT")
      .attr("AccountID", account.id)
      .attr("OrderNo", orderNo_->text())
      .attr("DateFrom", requestDate(days_.span().from))
      .attr("DateTo", requestDate(days_.span().to))
      .text();
}

void COrdersHistoryView::showAnswer(const CApiReplyData& reply) {
  list_->showRows(ownRowsOf(reply));
  // Leaves the keyboard in another window, where the user may be typing an order by now.
  if (isAncestorOf(QApplication::focusWidget())) orderNo_->setFocus();
}
