#include "account/view/QueryFields.h"

#include <QLineEdit>
#include <QRegularExpressionValidator>

#include "model/storages/CMainStorage.h"

ZoneExchangeBox::ZoneExchangeBox(Zone zone, Which which) {
  setFixedWidth(72);
  for (const CExchange& exchange : CMainStorage::instance()->system.GetExchangeMap())
    if (exchange.Zone == zone && exchange.IsActive && (which == All || exchange.EvaluatePnL))
      addItem(exchange.Exchange);
  choose(zone.mainExchange());
}

SpanFields::SpanFields(const DateSpan& allowed, const DateSpan& first) : from(new DateEdit), to(new DateEdit) {
  for (DateEdit* edit : {from, to}) {
    edit->setFixedWidth(100);
    keepWithin(*edit, allowed);
  }
  setSpan(first);
}

void SpanFields::setSpan(const DateSpan& span) const {
  for (const auto& [edit, date] : {std::pair(from, span.from), std::pair(to, span.to)}) {
    const QSignalBlocker quiet(edit);
    if (date.isValid() && date != edit->date()) edit->setDate(date);
  }
}

void keepWithin(DateEdit& edit, const DateSpan& allowed) {
  edit.setAllowedDates(allowed.from, allowed.to);
  QObject::connect(&edit, &QDateEdit::editingFinished, &edit, [&edit, allowed] {
    if (!edit.allowedDate().isValid()) edit.setDate(std::clamp(edit.date(), allowed.from, allowed.to));
  });
}

void allowDigitsOnly(QLineEdit& edit) {
  edit.setValidator(new QRegularExpressionValidator(QRegularExpression(QStringLiteral("[0-9]*")), &edit));
}
