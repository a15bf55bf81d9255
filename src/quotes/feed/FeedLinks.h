// The market-data feed, for as long as some window uses it.
#pragma once

#include <memory>

#include "net/feed/CMDFConnector.h"
#include "shell/app/Feature.h"

class FeedLinks : public Feature {
 public:
  // Connects with the first call. Null when no connection can be started.
  CMDFConnector* GetMDFConnector();
  // Null while no window uses the feed. Never connects.
  CMDFConnector* runningFeed() const { return m_pFeedConnector.get(); }
  // Called by each window that begins (1) or ends (-1) to use the feed. The last one ends the connection.
  void AdjustMDFConnectorRef(int change);
  void StopFeeds();

  void onStopThreads() override { StopFeeds(); }

 private:
  std::unique_ptr<CMDFConnector> m_pFeedConnector;
  int users_ = 0;
};

FeedLinks& feedLinks();
