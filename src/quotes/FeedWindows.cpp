#include "quotes/FeedWindows.h"

#include "quotes/connect/CMultiQuoteController.h"
#include "quotes/connect/CMultiQuoteView.h"
#include "quotes/connect/CQuoteSSEView.h"
#include "quotes/feed/FeedLinks.h"
#include "quotes/feed/FramePacer.h"
#include "quotes/greymarket/CCorvanMartQuoteView.h"
#include "quotes/hk/CMiniQuoteManager.h"
#include "quotes/hk/CMiniQuoteView.h"
#include "quotes/oddlot/COddLotEnquiryView.h"
#include "quotes/us/CUSQuoteView.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/Command.h"

void registerFeedWindows(CHalvexClientApp& app) {
  app.m_features.keep<FeedLinks>();
  app.m_features.keep<FrameTurns>();
  app.m_features.keep<CMiniQuoteManager>();
  CMultiQuoteController& connectQuotes = app.m_features.keep<CMultiQuoteController>();
  app.m_commands.attach(opening(WindowKind::QuoteSSEView), [&connectQuotes] { connectQuotes.OpenQuoteSSE({}); });

  app.m_windows.provide<CMiniQuoteView>(WindowKind::MiniQuoteView);
  app.m_windows.provide<COddLotEnquiryView>(WindowKind::OddLotEnquiryView);
  app.m_windows.provide<CCorvanMartQuoteView>(WindowKind::CorvanMartQuoteView);
  app.m_windows.provide<CMultiQuoteView>(WindowKind::MultiQuoteView);
  app.m_windows.provide<CQuoteSSEView>(WindowKind::QuoteSSEView);
  app.m_windows.provide<CUSQuoteView>(WindowKind::USQuoteView);
}
