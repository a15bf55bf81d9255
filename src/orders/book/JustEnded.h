// What a key may still be meant for, though the list of orders has changed since the user looked at it.
#pragma once

#include "model/storages/CMainStorage.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

// So lately that the hand was on its way already. Nobody waits for it, and so they notice late.
inline bool hasJustEndedAnyhow(const COrders& order) {
  constexpr std::chrono::milliseconds kTimeToNotice{1000}, kTimeToRegret{3000};
  const bool isOwn = theApp().mainFrame().requestWatch().mayHavePlaced(order);
  const auto then = platform::steadyNow() - (isOwn ? kTimeToRegret : kTimeToNotice);
  // On a slow line, it may have ended before the pad has said that it was placed.
  const bool isNew = !order.CanCancel && theApp().mainFrame().requestWatch().hasPlacedSince(then, order);
  return isNew || CMainStorage::instance()->orders.hasEndedSince(then, order);
}

// By a fill or a refusal, or cancelled by the exchange or the broker, but not by the user.
inline bool hasJustEnded(const COrders& order) {
  return hasJustEndedAnyhow(order) && !theApp().mainFrame().requestWatch().hasCancelled(order);
}
