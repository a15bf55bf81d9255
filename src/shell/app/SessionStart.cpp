#include "shell/app/SessionStart.h"

#include "core/AppMessages.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

namespace {

// How many windows of a kind a user of level 0, 1 or 2 may have open.
constexpr int largePads[] = {5, 10, 99};
constexpr int smallPads[] = {20, 20, 99};

void createPools(CHalvexClientApp& app) {
  const int level = app.m_nUserLevel;
  for (const WindowRow& row : WindowCatalogue::rows())
    if (row.keeper == WindowRow::OrderPads)
      app.orderWindows(*row.zone)->CreatePool(row.kind, (row.pad.isSmall ? smallPads : largePads)[level]);
  const int orderBooks = app.m_bFastActionGuard ? 3 : 2;
  app.m_orderBooksHK.CreateSlotSet(orderBooks, WindowKind::OrderBookHKG);
  app.m_orderBooksGlobal.CreateSlotSet(orderBooks, WindowKind::OrderBookGlobalView);
  app.m_cashSummaries.Init(2, WindowKind::CashSummaryView);
  app.m_aiOrderInputs.CreateSlotSet(largePads[level], WindowKind::AIOrdersInput);
  app.m_miniQuotes.CreateSlotSet(app.m_nMiniQuoteSlots, WindowKind::MiniQuoteView);
  app.m_oddLots.CreateSlotSet(app.m_bOddLotAccount ? 10 : 4, WindowKind::OddLotEnquiryView);
  app.m_corvanMartQuotes.CreateSlotSet(10, WindowKind::CorvanMartQuoteView);
  app.m_quotesSSE.CreateSlotSet(10, WindowKind::QuoteSSEView);
}

}  // namespace

void SetUpWindowPools(CHalvexClientApp& app, bool isFirst) {
  const CAccount* account = app.m_mainStorage.accounts.GetAccount(app.GetUserID());
  app.m_nUserLevel = account ? account->UserLevel : 0;
  app.m_bOddLotAccount = account && account->IsBusinessNatureFlag9;
  if (isFirst) createPools(app);
  app.m_features.startSession();
  app.mainFrame().UpdateConnectionPanes(2);
  platform::post(app.targetId(), WM_APP_OPEN_LAYOUT);
  app.mainFrame().ArmNoticeRequests();
  if (isFirst) app.StartAutoUpdater(false);
}
