#include "orders/parts/TimeInForceFields.h"

#include "orders/ticket/OrderDraft.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "shell/views/FormTexts.h"

namespace {
constexpr int kLongestDays = 180;
enum Choice { Today, GoodTill };
}  // namespace

TimeInForceFields::TimeInForceFields(FormTexts& texts, QWidget* parent)
    : QObject(parent),
      label(new QLabel(parent)),
      choice(new QComboBox(parent)),
      dateLabel(new QLabel(parent)),
      date(new DateEdit(parent)) {
  texts.caption(label, Text::TimeInForce);
  texts.caption(dateLabel, Text::ExpiryDate);
  texts.items(choice, {Text::Today, Text::GoodTill});
  connect(choice, &QComboBox::activated, this, &TimeInForceFields::OnTimeInForceChanged);
}

void TimeInForceFields::reset() {
  choice->setCurrentIndex(Today);
  const QDate today = platform::wallNow().date();
  date->setAllowedDates(today, today.addDays(kLongestDays));
  date->setDate(today);
  allow(true);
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
