// Reads why the server has refused a new order. RequestWatch::tellRefusal tells the user.
#pragma once

#include <optional>

#include "core/XmlNode.h"
#include "orders/confirm/OrderServiceConsent.h"

// The reason in one line, for a window to show. Empty when the order was not refused.
QString refusalText(const XmlNode& answer);
// True when the order was refused because an odd lot was priced too far from the market.
bool isOddLotPriceRefused(const XmlNode& answer);
// The service that the order needs: the first of the listed ones that the account can take, or null.
const CServices* serviceAskedFor(const XmlNode& answer, const CAccountType* account);
// The reason in the user's language if the order was refused only because the exchange does not take orders yet.
std::optional<QString> preClosedReason(const XmlNode& answer);
