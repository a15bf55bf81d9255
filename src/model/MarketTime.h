// The trading day of a market, from the server, and Hong Kong time: neither depends on this computer's time zone.
#pragma once

#include <QDate>

#include "model/Zone.h"

// The trading day of an order placed now: in the evening, that may already be the next day.
QDate orderDayOf(const QString& exchange);
// The trading day for money, histories and alerts.
QDate tradingDayOf(Zone zone);

// Whether this computer is in Hong Kong's time zone. Elsewhere, times are shown with "HKT".
bool isHongKongTimeHere();
QString asHongKongTime(const QString& time);  // "09:30:00", or "09:30:00 HKT"
