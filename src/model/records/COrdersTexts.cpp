// An order's terms in the user's words.
#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/records/COrders.h"
#include "model/records/RecordLookup.h"
#include "model/records/RecordText.h"
#include "model/records/ReferenceRecords.h"
#include "resources/Text.h"

namespace {

const QString& yesNo(bool yes) { return textOf(yes ? Text::Yes : Text::No); }

}  // namespace

QString COrders::GetDisplayOrdType() const { return OrdType == QLatin1String("LL") ? QStringLiteral("EL") : OrdType; }

QString COrders::GetStatusFlag52() const { return StatusFlag.mid(52, 1); }

QString COrders::FormatTimeInForce() const {
  if (TimeInForce == QLatin1String("DAY")) return textOf(Text::Today);
  if (TimeInForce == QLatin1String("FOK")) return textOf(Text::FillOrKill);
  if (TimeInForce != QLatin1String("GT") && !ExpiryDate) return TimeInForce;
  return textOf(Text::GoodTill) + QLatin1Char(' ') + FormatDate(ExpiryDate);
}

QDate COrders::GoodTill() const { return TimeInForce == QLatin1String("GT") ? DateOf(ExpiryDate) : QDate(); }

QString COrders::FormatTriggerCondition() const {
  const bool above = flagAt(StatusFlag, 3, u'1');
  if (!above && !flagAt(StatusFlag, 3, u'2')) return textOf(Text::SendNow);
  return textOf(above ? Text::SendIfAtOrAbove : Text::SendIfAtOrBelow) + QLatin1Char(' ') +
         FormatNumber(TriggerPx, (Zone == ::Zone::Global ? ::Zone::Global : ::Zone::HongKong).priceDecimals(), true);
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
  if (flagAt(StatusFlag, 25, u'0')) return textOf(Text::PreMarket);
  if (flagAt(StatusFlag, 25, u'1')) return textOf(Text::PostMarket);
  if (flagAt(StatusFlag, 25, u'2')) return textOf(Text::AllSession);
  return textOf(Text::NormalSession);
}

QString COrders::FormatSide() const {
  const int kind = IsOddLot ? 1 : IsGreyOrder ? 2 : 0;
  const QString side = textOf((IsBuy ? Text::Buy : Text::Sell) + kind);

  int marker = 0;
  if (GetActiveAlgo())
    marker = Text::AlgoMarker;
  else if (StatusFlag47Code == u'S')
    marker = flagAt(StatusFlag, 52) ? Text::OcoDoneMarker : Text::OcoMarker;
  else if (IsAutoAlgo)
    marker = Text::AutoAlgoMarker;
  return marker ? side + QLatin1Char(' ') + textOf(marker) : side;
}
