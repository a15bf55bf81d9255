// The server's answer to a new order, as the user is told of it.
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

// Shows why an order was refused, or the service that would let it pass. `order`: its name, when the user has gone on
// to something else since. Then they work on, with a note beside it.
OrderReply tellOrderReply(const XmlNode& answer, const QString& order, const CAccountType* account = nullptr,
                          bool tellsOddLotPrice = false, ServicePrompt prompt = ConfirmServiceConsent);

// The same in one line, for a window to show. Empty when the order was not refused.
QString refusalText(const XmlNode& answer);

// Of a refusal that lists its reasons. False when they stand in such a note, which may not have been read yet.
bool alertReasons(const XmlNode& answers, const QString& order = {});
// The first one that the account can take counts; null when there is none.
const CServices* serviceAskedFor(const XmlNode& answers, const CAccountType* account);

// In the user's words, when the order was refused only because the exchange takes none yet.
std::optional<QString> preClosedReason(const XmlNode& answer);
