#include "quotes/feed/FeedLinks.h"

#include <algorithm>

#include "core/Deployment.h"
#include "shell/app/CHalvexClientApp.h"

FeedLinks& feedLinks() { return theApp().m_features.get<FeedLinks>(); }

CMDFConnector* FeedLinks::GetMDFConnector() {
  if (m_pFeedConnector) return m_pFeedConnector.get();
  QString servers = Deployment::current().feedServers;
  if (servers.isEmpty()) servers = theApp().GetGeneralSetting(QStringLiteral("HV_SSEDataFeedHost"));
  if (servers.isEmpty()) return nullptr;
  auto feed = std::make_unique<CMDFConnector>(MarketDataSettings{.servers = servers.split(u';', Qt::SkipEmptyParts),
                                                                 .publicLogon = theModel().system.IsFeedLogonPublic(),
                                                                 .keyOrder = Deployment::current().feedKeyOrder});
  if (!feed->StartThread()) return nullptr;
  users_ = 0;
  m_pFeedConnector = std::move(feed);
  return m_pFeedConnector.get();
}

void FeedLinks::AdjustMDFConnectorRef(int change) {
  if (!m_pFeedConnector) return;
  users_ = std::max(0, users_ + change);
  if (users_ == 0) StopFeeds();
}

void FeedLinks::StopFeeds() {
  if (m_pFeedConnector) m_pFeedConnector->Stop();
  m_pFeedConnector.reset();
}
