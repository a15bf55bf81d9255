// What the server's answer says of a request that moves money or changes an order. Refusals come in several forms:
// this is the one place that knows them.
#pragma once

#include "net/CApiReplyData.h"

class CProcessorView;

enum class MoneyAnswer {
  Done,
  Pending,  // accepted, to be carried out later
  Refused,
  Unclear  // no better than none. MoneyWatch tells the user of the doubt, and no window gets it.
};

MoneyAnswer readMoneyAnswer(const CApiReplyData& reply);
inline bool isRefusedMoney(const CApiReplyData& reply) { return readMoneyAnswer(reply) == MoneyAnswer::Refused; }

// The heading over the reason of a refusal: "Request Transfer Failure".
int moneyFailureText(const QString& request);
// What an answer that is no refusal says. 0 where the screen shows it anyway: a new order is in the book.
int moneySuccessText(const CApiReplyData& reply);
// What was asked for, in the user's words: "HKD 100.00", "Sell 00700 600". Empty for several orders at once.
QString moneyRequestText(const QString& request);
// The same for the window that has asked, when the user is working in another one. Else empty: they see it.
QString requestToName(const CProcessorView& asker, const CApiReplyData& reply);
