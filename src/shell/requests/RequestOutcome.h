// Reads from the server's answer what has become of a request that changes something. Refusals have several forms,
// which only this file knows.
#pragma once

#include "net/CApiReplyData.h"

enum class RequestOutcome {
  Done,
  Pending,  // accepted, to be carried out later
  Refused,
  Unclear  // like no answer: RequestWatch tells the user, and no window receives it
};

RequestOutcome outcomeOf(const CApiReplyData& reply);
inline bool wasRefused(const CApiReplyData& reply) { return outcomeOf(reply) == RequestOutcome::Refused; }

// The heading over the reason of a refusal: "Request Transfer Failure".
int failureText(const QString& request);
// The text to tell after a request that was not refused. 0 where the screen shows the result anyway, like a new order
// in the book.
int successText(const CApiReplyData& reply);
// What was asked for, in the user's words: "HKD 100.00", "Sell 00700 600 @ 420". Orders that are there already are
// named with what was to happen to them: "Cancel Order: Sell 00700 600".
QString requestInWords(const QString& request);
// Why a request was refused. Where the server gives no reason, that it was refused.
QString refusalOf(const CApiReplyData& reply);
// The topic of notes about the request. A later request with the same topic closes them: any change of the same order,
// or the same payment once more. New orders with other terms, and payments of another amount, don't.
QString topicOf(const QString& request);
// Names an order. With an amount, it is for as much as that buys: "Buy ACRN USD 50.00".
QString orderInWords(bool isBuy, const QString& symbol, double quantity, double amount = 0);
