// What a key may still be meant for, though the list of orders has changed since the user looked at it.
#pragma once

#include "model/storages/CMainStorage.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/CurrentOptions.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

// So lately that the hand was on its way already. Nobody waits for a fill of their own, and so they notice late, unless
// they are asked about the order. Who has cancelled it may press the same keys again when that takes long.
inline bool hasJustEndedAnyhow(const COrders& order) {
  constexpr std::chrono::milliseconds kTimeToDoubt{500}, kTimeToSee{1000}, kTimeToRegret{3000}, kTimeToNotice{9000};
  const RequestWatch& sent = theApp().mainFrame().requestWatch();
  const COrderStorage& orders = CMainStorage::instance()->orders;
  const auto now = platform::steadyNow();
  // On a slow line, it may have ended before the pad has said that it was placed.
  const bool isNew = !order.CanCancel && sent.hasPlacedSince(now - kTimeToRegret, order);
  if (!isNew && !orders.hasEndedSince(now - kTimeToNotice, order)) return false;  // one of thousands
  const auto cancelled = sent.cancelAskedAt(order);
  if (cancelled && !orders.hasEndedSince(*cancelled + kTimeToDoubt, order)) return false;
  const auto ofFill = currentOptions().confirmCancel ? kTimeToRegret : kTimeToNotice;
  const auto toNotice = sent.mayHavePlaced(order) && !cancelled ? ofFill : kTimeToSee;
  return isNew || orders.hasEndedSince(now - toNotice, order);
}

// The server has placed the other half of a pair since: that is the last one, too.
inline bool isBeforeOtherHalf(const COrders& order) {
  const auto& orders = CMainStorage::instance()->orders.GetZoneOrders(order.Zone);
  return std::ranges::any_of(orders, [&order](const COrders* half) {
    return half->IsAutoAlgo && half->AutoAlgoType == 1 && half->CanCancel && half->BSOrderRef > order.BSOrderRef;
  });
}

// By a fill or a refusal, or cancelled by the exchange or the broker, but not by the user.
inline bool hasJustEnded(const COrders& order) {
  return hasJustEndedAnyhow(order) && !theApp().mainFrame().requestWatch().cancelAskedAt(order);
}

// An Enter that was meant for the question about the last order closes the message before it has been read: then a note
// says it once more.
inline void tellLastOnItsWay() {
  constexpr std::chrono::seconds kTimeToRead(2);
  const auto shownAt = platform::steadyNow();
  CAlertDlg::Show(Text::LastOrderOnItsWay);
  if (currentOptions().confirmCancel && platform::steadyNow() - shownAt < kTimeToRead)
    CInformationDlg::TellAside(Text::Alert, textOf(Text::LastOrderOnItsWay), look::Icon::Warning);
}
