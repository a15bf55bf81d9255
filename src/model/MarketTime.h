// Which day it is in a market, as the server says, and what time in Hong Kong: whatever this computer's clock shows.
#pragma once

#include <QDate>

#include "model/Zone.h"

// The day that an order placed now is for. In the evening it may be the next one already.
QDate orderDayOf(const QString& exchange);
// For money, histories and alerts.
QDate tradingDayOf(Zone zone);

// Whoever is elsewhere must be told whose time a time is.
bool isHongKongTimeHere();
QString asHongKongTime(const QString& time);  // "09:30:00", or "09:30:00 HKT"
