// Hotkeys that send a price of the market to an order pad: "BBESTBID", "S3RDASKSEND", "BBESTASKM1".
#pragma once

#include <QString>

#include <optional>

#include "trading/OrderTarget.h"

// Nothing for actions that are the pads' own.
std::optional<PriceAction> ParsePriceAction(const QString& action);
