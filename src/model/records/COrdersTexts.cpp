// An order's terms in the user's words.
#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/records/COrders.h"
#include "model/records/RecordLookup.h"
#include "model/records/RecordText.h"
#include "model/records/ReferenceRecords.h"

namespace {

const QString& text(int id) { return ModelHost::current().GetText(id); }
const QString& yesNo(bool yes) { return text(yes ? 104402 : 104403); }

}  // namespace

QString COrders::GetDisplayOrdType() const { return OrdType == QLatin1String("LL") ? QStringLiteral("EL") : OrdType; }

QString COrders::GetStatusFlag52() const { return StatusFlag.mid(52, 1); }

QString COrders::FormatTimeInForce() const {
  if (TimeInForce == QLatin1String("DAY")) return text(104202);
  if (TimeInForce == QLatin1String("FOK")) return text(104204);
  if (TimeInForce != QLatin1String("GT") && !ExpiryDate) return TimeInForce;
  return text(104203) + QLatin1Char(' ') + FormatDate(ExpiryDate);
}

QString COrders::FormatTriggerCondition() const {
  const bool above = flagAt(StatusFlag, 3, u'1');
  if (!above && !flagAt(StatusFlag, 3, u'2')) return text(104224);
  return text(above ? 104217 : 104220) + QLatin1Char(' ') + FormatNumber(TriggerPx, 3, true);
}

QString COrders::FormatAllOrNothing() const { return yesNo(flagAt(StatusFlag, 19)); }
QString COrders::FormatPartialFill() const { return yesNo(flagAt(StatusFlag, 28)); }
QString COrders::FormatLoop() const { return yesNo(flagAt(StatusFlag, 29)); }

QString COrders::FormatGreyOrder() const {
  const CGreyMktBroker* broker = IsGreyOrder ? lookUpGreyMarketBroker(GMBrk) : nullptr;
  if (!broker) return yesNo(IsGreyOrder);
  return yesNo(true) + QLatin1String(" (") + broker->GetName(ModelHost::current().GetLanguage()) + QLatin1Char(')');
}

QString COrders::FormatTradingSession() const {
  if (flagAt(StatusFlag, 25, u'0')) return text(104405);
  if (flagAt(StatusFlag, 25, u'1')) return text(104406);
  if (flagAt(StatusFlag, 25, u'2')) return text(104407);
  return text(104404);
}

QString COrders::FormatSide() const {
  const int kind = IsOddLot ? 1 : IsGreyOrder ? 2 : 0;
  const QString side = text((IsBuy ? 103810 : 103815) + kind);

  int marker = 0;
  if (GetActiveAlgo())
    marker = 103822;
  else if (StatusFlag47Code == u'S')
    marker = flagAt(StatusFlag, 52) ? 103821 : 103820;
  else if (IsAutoAlgo)
    marker = 103823;
  return marker ? side + QLatin1Char(' ') + text(marker) : side;
}
