// The market-data feed, for as long as some window uses it.
#pragma once

#include <memory>

#include "net/feed/CMDFConnector.h"
#include "shell/app/Feature.h"

class FeedLinks : public Feature {
 public:
  // Connects with the first call. Null when that can't be begun; the window then goes without the feed.
  CMDFConnector* GetMDFConnector();
  // The same without connecting: null while nobody uses it.
  CMDFConnector* runningFeed() const { return m_pFeedConnector.get(); }
  // A window begins (1) or ends (-1) to use it. The last one ends the connection.
  void AdjustMDFConnectorRef(int change);
  void StopFeeds();

  void onStopThreads() override { StopFeeds(); }

 private:
  std::unique_ptr<CMDFConnector> m_pFeedConnector;
  int users_ = 0;
};

FeedLinks& feedLinks();
