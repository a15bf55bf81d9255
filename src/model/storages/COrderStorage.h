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
  // Lists the orders that came before their exchange, and so had no zone.
  void ListOrdersWithoutZone();
  // Called when a list of orders is filed. Requests fills and conditions again that came before their orders.
  void OnListed(const CApiReplyData& list);
  // True from `Clear` until the orders of all accounts have come.
  bool isLoading() const;
  static const ReplyTable<COrderStorage>& filings();

  // Null when there is none.
  COrders* GetOrder(const QString& orderNo);
  // The row that the order books show for an order: the order itself, or the combined order that it is a part of.
  COrders* GetDisplayOrder(const QString& orderNo);
  // The parts of a big order that was split, whether the order books combine them or not.
  const CombinedOrder* GetOrderGroup(const QString& rOrderNo) const;
  const CombinedOrder* GetOrderGroup(const COrders& order) const;  // for a part, or for the order that stands for all
  const AIOrderRecord* GetAIOrder(int aiRefNo) const;

  // In the order in which they came.
  const std::vector<COrders*>& GetZoneOrders(const QString& zone) const;
  std::vector<COrders*> GetRelatedOrders(const QString& orderNo);
  const RecordMap<AIOrderRecord, &AIOrderRecord::AIRefNoValue>& GetAIOrders() const { return aiOrders_; }
  std::deque<const COrdersFill*> RecentFills;  // the latest first
  // When an order was last added by a push, or last became impossible to cancel.
  std::chrono::milliseconds lastOrderAddedOrEndedAt() const { return lastOrderAddedOrEndedAt_; }

  // Whether the order books show one row for all parts of a split order. The setter regroups the listed orders.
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
  // Marks the AI order as fired before the server reports it, so that it can't be fired twice.
  void SetAIOrderFired(int aiRefNo, const QString& actionedBy);

 private:
  void file(const RowOf<COrders>& row);
  COrders& keep(const RowOf<COrders>& row);
  void file(const RowOf<COrdersFill>& row);
  void noteChange(COrders& order);  // called when a push has changed the order
  COrders* shownFor(COrders& order);
  bool keepIfEarly(const CApiReplyData& push);
  void applyEarlyPushes(const QString& orderNo);
  void group(COrders& order);
  void requestDetails(const QString& accountId, const QString& accountType, const QString& zone);

  CMainStorage& model_;
  bool groupingEnabled_ = false;
  RecordMap<COrders, &COrders::OrderNo> orders_;
  RecordMap<COrders, &COrders::ROrderNo> summaries_;  // of combined orders
  RecordMap<AIOrderRecord, &AIOrderRecord::AIRefNoValue> aiOrders_;
  std::map<QString, CombinedOrder> groups_;  // by ROrderNo
  std::map<QString, std::vector<COrders*>> zoneOrders_;
  std::chrono::milliseconds lastOrderAddedOrEndedAt_{-std::chrono::hours(1)};
  std::map<QString, std::vector<CApiReplyData>> earlyPushes_;  // pushes that came before their order
  using Accounts = std::set<std::pair<QString, QString>>;      // account numbers and types
  Accounts listedAccounts_;                                    // with a list of orders since the program started
  std::optional<Accounts> awaitedAccounts_{std::in_place};     // unset from `Clear` until the accounts are known
  QSet<QString> missedDetails_;                                // numbers of orders whose fills or conditions came first
};
