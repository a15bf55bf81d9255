#include "shell/app/SessionStart.h"

#include "core/AppMessages.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/frame/CMainFrame.h"
#include "shell/windows/WindowKind.h"

namespace {

void createPools(CHalvexClientApp& app) {
  const int orderBooks = app.m_bFastActionGuard ? 3 : 2;
  app.m_orderBooksHK.CreateSlotSet(orderBooks, WindowKind::OrderBookHKG);
  app.m_orderBooksGlobal.CreateSlotSet(orderBooks, WindowKind::OrderBookGlobalView);
  app.m_cashSummaries.CreateSlotSet(2, WindowKind::CashSummaryView);
  app.m_miniQuotes.CreateSlotSet(app.m_nMiniQuoteSlots, WindowKind::MiniQuoteView);
  app.m_oddLots.CreateSlotSet(app.m_bOddLotAccount ? 10 : 4, WindowKind::OddLotEnquiryView);
  app.m_corvanMartQuotes.CreateSlotSet(10, WindowKind::CorvanMartQuoteView);
  app.m_quotesSSE.CreateSlotSet(10, WindowKind::QuoteSSEView);
}

}  // namespace

void readUserLevel(CHalvexClientApp& app) {
  const CAccount* account = theModel().accounts.GetAccount(app.GetUserID());
  if (!account && app.layout().isOpen()) return;  // still unknown after a reconnect: the same user's level stays
  app.m_nUserLevel = account ? account->UserLevel : 0;
  app.m_bOddLotAccount = account && account->IsBusinessNatureFlag9;
}

void SetUpWindowPools(CHalvexClientApp& app, bool isFirst) {
  readUserLevel(app);
  if (isFirst) createPools(app);
  app.m_features.startSession();
  app.mainFrame().UpdateConnectionPanes(2);
  platform::post(app.targetId(), WM_APP_OPEN_LAYOUT);
  app.mainFrame().ArmNoticeRequests();
  if (isFirst) app.StartAutoUpdater(false);
}
