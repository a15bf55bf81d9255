#include "quotes/MarketInformation.h"

#include "quotes/alerts/CTriggerPriceInput.h"
#include "quotes/alerts/CTriggerPriceView.h"
#include "quotes/alerts/SpokenAlerts.h"
#include "quotes/browser/CQuoteGlobalView.h"
#include "quotes/browser/CRealTimeQuoteView.h"
#include "quotes/disclaimers/Disclaimers.h"
#include "quotes/news/NewsView.h"
#include "quotes/subscription/CUSQuoteSubscriptionView.h"
#include "quotes/subscription/CUSQuoteTnC.h"
#include "quotes/vendor/VendorListView.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/StartupChecks.h"
#include "shell/windows/Command.h"

void registerMarketInformation(CHalvexClientApp& app) {
  WindowCatalogue& windows = app.m_windows;
  app.m_features.keep<UnaskedPages>();
  app.m_features.keep<SpokenAlerts>();
  windows.provide<CRealTimeQuoteView>(WindowKind::RealTimeQuoteView);
  windows.provide<CQuoteGlobalView>(WindowKind::QuoteGlobalView);
  windows.provide<CNoticeListView>(WindowKind::NoticeListView);
  windows.provide<CHotPickListView>(WindowKind::HotPickListView);
  windows.provide<CAdsListView>(WindowKind::AdsListView);
  windows.provide<CTriggerPriceInput>(WindowKind::TriggerPriceInput);
  windows.provide<CTriggerPriceGlobalInput>(WindowKind::TriggerPriceGlobalInput);
  windows.provide<CTriggerPriceView>(WindowKind::TriggerPriceView);
  windows.provide<CTriggerPriceGlobalView>(WindowKind::TriggerPriceGlobalView);
  windows.provide<CGlobalIndicesView>(WindowKind::GlobalIndicesView);
  windows.provide<CLocalIndicesView>(WindowKind::LocalIndicesView);
  windows.provide<CTopTenView>(WindowKind::TopTenView);
  windows.provide<CUSQuoteSubscriptionView>(WindowKind::USQuoteSubscriptionView);

  app.m_commands.attach(Command::BasicPriceNotice, [] { CBMPDisclamer().exec(); });
  app.m_commands.attach(Command::NorthboundNotice, [] { CSSEQuoteDisclamer().exec(); });
  app.startupChecks().showUsQuoteTerms = acceptsUsQuoteTerms;
}
