#include "model/MarketTime.h"

#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/storages/CMainStorage.h"
#include "platform/Clock.h"
#include "resources/Text.h"

namespace {

QDate dayOf(const QString& exchange, const QString& description) {
  const CExchangeStatus* status = theModel().system.GetExchangeStatus(exchange, description);
  return status && status->Date ? DateOf(status->Date) : platform::hongKongNow().date();
}

}  // namespace

QDate orderDayOf(const QString& exchange) { return dayOf(exchange, QStringLiteral("ORDER")); }
QDate tradingDayOf(Zone zone) { return dayOf(zone.mainExchange(), QStringLiteral("TRADE")); }

bool isHongKongTimeHere() { return platform::wallNow().offsetFromUtc() == platform::hongKongNow().offsetFromUtc(); }

QString asHongKongTime(const QString& time) {
  return isHongKongTimeHere() ? time : QString(textOf(Text::HongKongTime)).replace(QLatin1String("%s"), time);
}
