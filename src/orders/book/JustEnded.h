// What a key may still be meant for, though the list of orders has changed since the user looked at it.
#pragma once

#include "model/storages/CMainStorage.h"

// So lately that the hand was on its way already. Nobody waits for it, and so they notice late.
inline bool hasJustEndedAnyhow(const COrders& order) {
  constexpr std::chrono::milliseconds kTimeToNotice{1000};
  return CMainStorage::instance()->orders.hasEndedSince(platform::steadyNow() - kTimeToNotice, order);
}

// By a fill or a refusal, not by the user.
inline bool hasJustEnded(const COrders& order) {
  return hasJustEndedAnyhow(order) && orderStatusFamily(order.Status) != OrderStatusFamily::Cancelled;
}
