// Tells the user what the server has answered to a new order.
#pragma once

#include <optional>

#include "core/XmlNode.h"
#include "orders/confirm/OrderServiceConsent.h"

enum class OrderReply {
  Accepted,  // nothing to tell: the order book shows it
  Refused,
  PriceRefused,  // an odd lot too far from the market
  MarketClosed   // the exchange has just stopped taking orders
};

// Shows why an order was refused, or offers the service that it needs. `order` names the order when the user has gone
// on to something else: the reason is then a note beside their work, not a dialog.
OrderReply tellOrderReply(const XmlNode& answer, const QString& order, const CAccountType* account = nullptr,
                          bool tellsOddLotPrice = false, ServicePrompt prompt = ConfirmServiceConsent);

// The reason in one line, for a window to show. Empty when the order was not refused.
QString refusalText(const XmlNode& answer);

// Tells a refusal's list of reasons. False when they stand in a note beside the user's work, who may not have read it
// yet.
bool alertReasons(const XmlNode& answers, const QString& order = {});
// The service that the order needs: the first of the listed ones that the account can take, or null.
const CServices* serviceAskedFor(const XmlNode& answers, const CAccountType* account);

// The reason in the user's language if the order was refused only because the exchange does not take orders yet.
std::optional<QString> preClosedReason(const XmlNode& answer);
