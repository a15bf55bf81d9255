// What must be right before an AI order is sent.
#pragma once

#include <optional>

class AIOrderRecord;

struct AIOrderFault {
  enum Field { None, TriggerSymbol, ActionSymbol, Side, Price, Quantity, TriggerBid, TriggerAsk };
  int text;
  Field field;
};

// The first, in the order of the form.
std::optional<AIOrderFault> findActionFault(const AIOrderRecord& order);   // in the order that it places
std::optional<AIOrderFault> findAIOrderFault(const AIOrderRecord& order);  // in all of it
