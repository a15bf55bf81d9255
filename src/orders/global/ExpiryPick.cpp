#include "orders/global/ExpiryPick.h"

#include "controls/edit/DateEdits.h"
#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "platform/Clock.h"
#include "resources/Text.h"

ExpiryPick::ExpiryPick(COrderTicketView& pad) : PadPart(pad), date_(new DateEdit(&pad)) {
  pad.fields().add(PadField::Expiry, Text::ExpiryDate, date_).setUsable(userLevel() > 0);
}

// In Hong Kong's morning, New York is still a day behind.
QDate ExpiryPick::exchangesOrderDate() const {
  const CExchangeStatus* status =
      CMainStorage::instance()->system.GetExchangeStatus(pad_.exchange(), QStringLiteral("ORDER"));
  return status && status->Date ? QDateTime::fromSecsSinceEpoch(status->Date).date() : platform::wallNow().date();
}

void ExpiryPick::cleared() {
  followOrderDate();
  date_->setDate(orderDate_);
}

// A day order stays one when the day moves on under an open pad.
void ExpiryPick::followOrderDate() {
  constexpr int kLongestDays = 180;
  const QDate now = exchangesOrderDate();
  if (now == orderDate_) return;
  const bool isDayOrder = date_->date() == orderDate_;
  orderDate_ = now;
  date_->setAllowedDates(now, now.addDays(kLongestDays));
  if (isDayOrder) date_->setDate(now);
}

void ExpiryPick::addTo(OrderDraft& order) {
  followOrderDate();
  if (date_->allowedDate() == orderDate_) return;
  order.timeInForce = QStringLiteral("GT");
  order.expiry = date_->allowedDate();
}
