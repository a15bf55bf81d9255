#include "orders/global/ExpiryPick.h"

#include "model/MarketTime.h"
#include "model/records/COrders.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/parts/TimeInForceFields.h"
#include "resources/Text.h"

ExpiryPick::ExpiryPick(COrderTicketView& pad) : PadPart(pad), date_(new DateEdit(&pad)) {
  pad.fields().add(PadField::Expiry, Text::ExpiryDate, date_).setUsable(userLevel() > 0);
}

void ExpiryPick::cleared() {
  date_->offerDays([this] { return orderDays(pad_.exchange()); });
}

void ExpiryPick::orderHandedIn(const OrderFillRequest& order) {
  const QDate day = order.copied ? order.copied->GoodTill() : QDate();
  if (date_->isEnabled() && date_->offered().allows(day)) date_->setDate(day);
}

void ExpiryPick::addTo(OrderDraft& order) {
  if (date_->allowedDate() == orderDayOf(pad_.exchange())) return;
  order.timeInForce = QStringLiteral("GT");
  order.expiry = date_->allowedDate();
}
