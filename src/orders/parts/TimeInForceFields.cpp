#include "orders/parts/TimeInForceFields.h"

#include "model/MarketTime.h"
#include "orders/ticket/OrderDraft.h"
#include "resources/Text.h"
#include "shell/views/FormTexts.h"

namespace {
enum Choice { Today, GoodTill };
}  // namespace

DayChoice orderDays(const QString& exchange) {
  constexpr int kLongestDays = 180;
  const QDate today = orderDayOf(exchange);
  return {today, today, today.addDays(kLongestDays)};
}

TimeInForceFields::TimeInForceFields(FormTexts& texts, QWidget* parent, std::function<QString()> exchange)
    : QObject(parent),
      label(new QLabel(parent)),
      choice(new QComboBox(parent)),
      dateLabel(new QLabel(parent)),
      date(new DateEdit(parent)),
      exchange_(std::move(exchange)) {
  texts.caption(label, Text::TimeInForce);
  texts.caption(dateLabel, Text::ExpiryDate);
  texts.items(choice, {Text::Today, Text::GoodTill});
  connect(choice, &QComboBox::activated, this, &TimeInForceFields::OnTimeInForceChanged);
}

void TimeInForceFields::reset() {
  choice->setCurrentIndex(Today);
  date->offerDays([this] { return orderDays(exchange_()); });
  allow(true);
}

void TimeInForceFields::setGoodTill(const QDate& day) {
  if (!choice->isEnabled() || !date->offered().allows(day)) return;
  choice->setCurrentIndex(GoodTill);
  date->setDate(day);
  OnTimeInForceChanged();
}

void TimeInForceFields::allow(bool on) {
  if (!on) choice->setCurrentIndex(Today);
  choice->setEnabled(on);
  OnTimeInForceChanged();
}

void TimeInForceFields::OnTimeInForceChanged() {
  date->setEnabled(choice->isEnabled() && choice->currentIndex() == GoodTill);
}

void TimeInForceFields::readInto(OrderDraft& order) const {
  order.timeInForce = choice->currentIndex() == GoodTill ? QStringLiteral("GT") : QStringLiteral("DAY");
  order.expiry = date->allowedDate();
}
