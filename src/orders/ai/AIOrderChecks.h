// Checks an AI order before it is sent.
#pragma once

#include <optional>

class AIOrderRecord;

struct AIOrderFault {
  enum Field { None, TriggerSymbol, ActionSymbol, Side, Price, Quantity, TriggerBid, TriggerAsk };
  int text;
  Field field;
};

// The first fault, in the order of the form's fields.
std::optional<AIOrderFault> findActionFault(const AIOrderRecord& order);   // only in the order that it places
std::optional<AIOrderFault> findAIOrderFault(const AIOrderRecord& order);  // in the whole AI order
