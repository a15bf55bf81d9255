// What a key may still be meant for, though the list of orders has changed since the user looked at it.
#pragma once

#include "model/storages/CMainStorage.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

// So lately that the hand was on its way already. Nobody waits for a fill of their own, and so they notice late, unless
// they are asked about the order or have cancelled it. Who did that is known for ten seconds.
inline bool hasJustEndedAnyhow(const COrders& order) {
  constexpr std::chrono::milliseconds kTimeToSee{1000}, kTimeToRegret{3000}, kTimeToNotice{9000};
  const RequestWatch& sent = theApp().mainFrame().requestWatch();
  const auto now = platform::steadyNow();
  // On a slow line, it may have ended before the pad has said that it was placed.
  const bool isNew = !order.CanCancel && sent.hasPlacedSince(now - kTimeToRegret, order);
  const bool isFill = sent.mayHavePlaced(order) && !sent.hasCancelled(order);
  const auto ofFill = currentOptions().confirmCancel ? kTimeToRegret : kTimeToNotice;
  const auto toNotice = isFill ? ofFill : kTimeToSee;
  return isNew || CMainStorage::instance()->orders.hasEndedSince(now - toNotice, order);
}

// By a fill or a refusal, or cancelled by the exchange or the broker, but not by the user.
inline bool hasJustEnded(const COrders& order) {
  return hasJustEndedAnyhow(order) && !theApp().mainFrame().requestWatch().hasCancelled(order);
}
