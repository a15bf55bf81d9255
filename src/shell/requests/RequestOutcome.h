// What the server's answer says of a request that changes something. Refusals come in several forms:
// this is the one place that knows them.
#pragma once

#include "net/CApiReplyData.h"

class CProcessorView;

enum class RequestOutcome {
  Done,
  Pending,  // accepted, to be carried out later
  Refused,
  Unclear  // no better than none. RequestWatch tells the user of the doubt, and no window gets it.
};

RequestOutcome outcomeOf(const CApiReplyData& reply);
inline bool wasRefused(const CApiReplyData& reply) { return outcomeOf(reply) == RequestOutcome::Refused; }

// The heading over the reason of a refusal: "Request Transfer Failure".
int failureText(const QString& request);
// What an answer that is no refusal says. 0 where the screen shows it anyway: a new order is in the book.
int successText(const CApiReplyData& reply);
// What was asked for, in the user's words: "HKD 100.00", "Sell 00700 600". Empty for several orders at once.
// An order that is there already is named with what was to happen to it: "Cancel Order: Sell 00700 600".
QString requestInWords(const QString& request);
// With an amount, the order is for as much as that buys: "Buy ACRN USD 50.00".
QString orderInWords(bool isBuy, const QString& symbol, double quantity, double amount = 0);
// The same for the window that has asked. Empty when the user sees it: they work there, and it still shows the order.
QString requestToName(const CProcessorView& asker, const CApiReplyData& reply, bool isStillShown);
