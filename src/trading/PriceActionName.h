// Hotkeys that send a price of the market to an order pad: "BBESTBID", "S3RDASKSEND", "BBESTASKM1".
#pragma once

#include <QString>

#include <optional>

#include "trading/OrderTarget.h"

// Empty for other actions.
std::optional<PriceAction> ParsePriceAction(const QString& action);
