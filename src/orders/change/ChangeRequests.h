// The requests that change or cancel an order, as its zone wants them. In Hong Kong there is none when the same order
// was acted on only just now; the global markets take every one.
#pragma once

#include <QString>

#include <optional>

class COrders;

// `whole`: all orders that it was split into.
std::optional<QString> cancelRequest(const COrders& order, bool whole = false);
std::optional<QString> modifyRequest(const COrders& order, double quantity, double price, bool whole = false);

// What the server knows the user's skill by.
QString traderLetter();
