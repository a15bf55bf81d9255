#include "account/view/QueryFields.h"

#include <QLineEdit>
#include <QRegularExpressionValidator>

#include "model/storages/CMainStorage.h"

ZoneExchangeBox::ZoneExchangeBox(Zone zone, Which which) {
  setFixedWidth(72);
  for (const CExchange& exchange : theModel().system.GetExchangeMap())
    if (exchange.Zone == zone && exchange.IsActive && (which == All || exchange.EvaluatePnL))
      addItem(exchange.Exchange);
  choose(zone.mainExchange());
}

SpanFields::SpanFields(const std::function<SpanChoice()>& choice) : from(new DateEdit), to(new DateEdit) {
  for (const auto& [edit, end] : {std::pair(from, &DateSpan::from), std::pair(to, &DateSpan::to)}) {
    edit->setFixedWidth(100);
    edit->offerDays([choice, end] {
      const SpanChoice days = choice();
      return DayChoice{days.proposed.*end, days.allowed.from, days.allowed.to};
    });
    keepToAllowedDates(*edit);
  }
}

void SpanFields::setSpan(const DateSpan& span) const {
  for (const auto& [edit, date] : {std::pair(from, span.from), std::pair(to, span.to)}) {
    const QSignalBlocker quiet(edit);
    if (date.isValid() && date != edit->date()) edit->setDate(date);
  }
}

void keepToAllowedDates(DateEdit& edit) {
  QObject::connect(&edit, &QDateEdit::editingFinished, &edit, &DateEdit::takeNearestAllowed);
}

void allowDigitsOnly(QLineEdit& edit) {
  edit.setValidator(new QRegularExpressionValidator(QRegularExpression(QStringLiteral("[0-9]*")), &edit));
}
