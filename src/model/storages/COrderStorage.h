// The client's orders as the server last reported them, with their fills and conditions, and their AI orders.
#pragma once

#include <deque>
#include <map>
#include <optional>
#include <set>

#include "model/records/AIOrderRecord.h"
#include "model/records/COrders.h"
#include "model/records/CombinedOrder.h"
#include "model/routing/ReplyTable.h"
#include "model/schema/RecordMap.h"

class CMainStorage;

class COrderStorage {
 public:
  explicit COrderStorage(CMainStorage& model);
  ~COrderStorage();

  void RequestOrders(const QString& accountId, const QString& accountType);
  void RequestZoneOrders(const QString& accountId, const QString& accountType, const QString& zone);
  void Clear();
  void ClearZone(const QString& zone);
  // Those that came before their exchange did.
  void ListLeftOut();
  // Once its rows are filed: asks for the fills and conditions that came before their orders did.
  void OnListed(const CApiReplyData& list);
  // After `Clear`, until the orders of all accounts are here.
  bool isLoading() const;
  static const ReplyTable<COrderStorage>& filings();

  // Null when there is none.
  COrders* GetOrder(const QString& orderNo);
  // What the order books show: the order, or all that it was split into as one.
  COrders* GetDisplayOrder(const QString& orderNo);
  // Whether combined or not, what a big order was split into.
  const CombinedOrder* GetOrderGroup(const QString& rOrderNo) const;
  const CombinedOrder* GetOrderGroup(const COrders& order) const;  // that it is a part of, or stands for
  const AIOrderRecord* GetAIOrder(int aiRefNo) const;

  // In the order in which they came.
  const std::vector<COrders*>& GetZoneOrders(const QString& zone) const;
  std::vector<COrders*> GetRelatedOrders(const QString& orderNo);
  const RecordMap<AIOrderRecord, &AIOrderRecord::AIRefNoValue>& GetAIOrders() const { return aiOrders_; }
  std::deque<const COrdersFill*> RecentFills;  // the latest first
  // When the last one has been reported, or could be cancelled no more.
  std::chrono::milliseconds turnoverAt() const { return turnoverAt_; }

  // Whether the order books have one row for all that a big order was split into. Those that are here follow at once.
  bool GroupingEnabled() const { return groupingEnabled_; }
  void SetGroupingEnabled(bool on);

  // Filing of replies and pushes
  void AddOrder(const RowOf<COrders>& row);
  void AddPushedOrder(const CApiReplyData& push);
  void ApplyOrderPush(const CApiReplyData& push);
  void AddFillRow(const RowOf<COrdersFill>& row);
  void AddPushedFill(const CApiReplyData& push);
  void AddAlgoRow(const XmlNode& row);
  void AddPushedAlgo(const CApiReplyData& push);
  void LoadAIOrders(const CApiReplyData& reply);
  void ApplyAIOrderPush(const CApiReplyData& push);
  // Ahead of the server's word, so that it can't be fired a second time meanwhile.
  void SetAIOrderFired(int aiRefNo, const QString& actionedBy);

 private:
  void file(const RowOf<COrders>& row);
  COrders& keep(const RowOf<COrders>& row);
  void file(const RowOf<COrdersFill>& row);
  void noteChange(COrders& order);  // by a push
  COrders* shownFor(COrders& order);
  bool isAhead(const CApiReplyData& push);
  void catchUp(const QString& orderNo);
  void group(COrders& order);
  void requestDetails(const QString& accountId, const QString& accountType, const QString& zone);

  CMainStorage& model_;
  bool groupingEnabled_ = false;
  RecordMap<COrders, &COrders::OrderNo> orders_;
  RecordMap<COrders, &COrders::ROrderNo> summaries_;  // of combined orders
  RecordMap<AIOrderRecord, &AIOrderRecord::AIRefNoValue> aiOrders_;
  std::map<QString, CombinedOrder> groups_;  // by ROrderNo
  std::map<QString, std::vector<COrders*>> zoneOrders_;
  std::chrono::milliseconds turnoverAt_{-std::chrono::hours(1)};
  std::map<QString, std::vector<CApiReplyData>> ahead_;     // pushes that came before their order
  using Accounts = std::set<std::pair<QString, QString>>;   // their numbers and types
  Accounts listedAccounts_;                                 // whose orders this run has seen
  std::optional<Accounts> awaitedAccounts_{std::in_place};  // nothing from `Clear` until the accounts are known
  QSet<QString> leftOut_;                                   // orders that are not here, but in another list
};
