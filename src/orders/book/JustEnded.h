// What a key may still be meant for, though the list of orders has changed since the user looked at it.
#pragma once

#include "model/storages/CMainStorage.h"

// Filled or refused so lately that the hand was on its way already. Nobody waits for it, and so they notice late.
inline bool hasJustEnded(const COrders& order) {
  constexpr std::chrono::milliseconds kTimeToNotice{1000};
  return CMainStorage::instance()->orders.hasEndedSince(platform::steadyNow() - kTimeToNotice, order);
}
