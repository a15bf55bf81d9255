// The orders that this program places for AI orders: the action order of one that the user releases, and the sale that
// follows each fill of one that is to take its gain. All others are fired by the server.
#pragma once

#include <QSet>

#include <map>

#include "net/CApiProcessor.h"
#include "shell/app/Feature.h"
#include "shell/requests/WatchedRequests.h"

class AIOrderRecord;

class AIOrderActions : public Feature, public CApiProcessor {
 public:
  static constexpr int kForcedByUser = 999;  // as ActionedBy

  AIOrderActions();

  // Nothing happens to one that is completed or cancelled, nor while the link is down.
  void FireByRefNo(int aiRefNo);

  void OnApiReply(const CApiReplyData& reply) override;
  void OnApiPush(const CApiReplyData& push) override;
  void onSessionEnd() override;

 private:
  void FireAIOrder(const AIOrderRecord& order, int actionedBy);
  void followFills(const QString& orderNo);
  void OnAIActionOrderFilled(int aiRefNo, double quantity);

  WatchedRequests orders_{*this, RequestSubject::AutomaticOrder};
  std::map<QString, QStringList> unseenFills_;  // their numbers, by order: a fill may come before its order
  QSet<QStringList> followedFills_;             // order and number: a fill may come twice
};
