// Places the orders that AI orders need from this program: the action order when the user releases an AI order, and a
// sale after each fill of one that is to take its gain. All other action orders are placed by the server.
#pragma once

#include <QSet>

#include <map>

#include "net/CApiProcessor.h"
#include "shell/app/Feature.h"
#include "shell/requests/WatchedRequests.h"

class AIOrderRecord;

class AIOrderActions : public Feature, public CApiProcessor {
 public:
  static constexpr int kForcedByUser = 999;  // the value of `ActionedBy` for a release by the user

  AIOrderActions();

  // Releases an AI order. Does nothing when it is completed or cancelled, or the link is down.
  void FireByRefNo(int aiRefNo);

  void OnApiPush(const CApiReplyData& push) override;
  void onSessionEnd() override;

 private:
  void FireAIOrder(const AIOrderRecord& order, int actionedBy);
  void followFills(const QString& orderNo);
  void OnAIActionOrderFilled(int aiRefNo, double quantity);

  WatchedRequests orders_{*this, RequestSubject::AutomaticOrder};
  std::map<QString, QStringList> unseenFills_;  // numbers of fills by order number: a fill may come before its order
  QSet<QStringList> followedFills_;             // numbers of order and fill: a fill may come twice
};
