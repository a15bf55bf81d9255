// What a key may still be meant for, though the list of orders has changed since the user looked at it.
#pragma once

#include "model/storages/CMainStorage.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

// So lately that the hand was on its way already. Of the user's own, until they have been told: nobody waits for a
// fill, and so they notice late.
inline bool hasJustEndedAnyhow(const COrders& order) {
  constexpr std::chrono::milliseconds kTimeToSee{1000}, kTimeToRegret{3000}, kTimeToNotice{15'000};
  const RequestWatch& sent = theApp().mainFrame().requestWatch();
  const auto now = platform::steadyNow();
  // On a slow line, it may have ended before the pad has said that it was placed.
  const bool isNew = !order.CanCancel && sent.hasPlacedSince(now - kTimeToRegret, order);
  const auto ofOwn = currentOptions().confirmCancel ? kTimeToRegret : kTimeToNotice;  // a question shows which it is
  const auto toNotice = sent.mayHavePlaced(order) ? ofOwn : kTimeToSee;
  return isNew || CMainStorage::instance()->orders.hasEndedSince(now - toNotice, order);
}

// By a fill or a refusal, or cancelled by the exchange or the broker, but not by the user.
inline bool hasJustEnded(const COrders& order) {
  return hasJustEndedAnyhow(order) && !theApp().mainFrame().requestWatch().hasCancelled(order);
}
