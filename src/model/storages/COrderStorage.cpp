#include "model/storages/COrderStorage.h"

#include <algorithm>
#include <functional>

#include "core/Numbers.h"
#include "model/LogOnce.h"
#include "model/ModelHost.h"
#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"

namespace {

// Pushes wait here for their order. Those of accounts that are not in use wait in vain, so the number is limited.
constexpr size_t maxEarlyOrders = 1000;

qint64 versionOf(const CApiReplyData& push) { return leadingInt64(push.element.attr("VersionNo")); }

bool isPartOfWhole(const COrders& order) { return order.IsCombinedMember && !order.StatusFlag16Is4; }

}  // namespace

COrderStorage::COrderStorage(CMainStorage& model) : model_(model) {}
COrderStorage::~COrderStorage() = default;

COrders* COrderStorage::GetOrder(const QString& orderNo) { return orders_.find(orderNo); }
const AIOrderRecord* COrderStorage::GetAIOrder(int aiRefNo) const { return aiOrders_.find(aiRefNo); }

const ReplyTable<COrderStorage>& COrderStorage::filings() {
  using S = COrderStorage;
  static const ReplyTable<COrderStorage> table = {
      {{"ORDERS_LISTBYACCOUNTID"}, eachRow(&S::AddOrder)},
      {{"ORDERS_FILL_LISTBYACCOUNTID"}, eachRow(&S::AddFillRow)},
      {{"ORDERS_ALGO_LISTBYACCOUNTID"}, eachRow(&S::AddAlgoRow)},
      {{"AIORDERS_LISTBYACCOUNTID"}, whole(&S::LoadAIOrders)},
      {{"PUSH_ORD_NEW", "PUSH_ORD_NEW_CRD", "PUSH_ORD_HLD", "PUSH_ORD_NEW_STF", "PUSH_TRD"},
       answer(&S::AddPushedOrder)},
      {{"PUSH_ORD_QUE", "PUSH_ORD_REJ", "PUSH_ORD_WRN", "PUSH_ORD_WRN_ABT", "PUSH_ORD_WRN_SUB", "PUSH_ORD_MOD_REQ",
        "PUSH_ORD_MOD_REQ_CRD", "PUSH_ORD_MOD_REJ", "PUSH_ORD_MOD_APP", "PUSH_ORD_FIL", "PUSH_ORD_STATUS_UPD",
        "PUSH_ORD_CTL_UPD", "PUSH_ORD_MOD_AUTO_ALGO"},
       answer(&S::ApplyOrderPush)},
      {{"PUSH_ORD_FIL_DET"}, answer(&S::AddPushedFill)},
      {{"PUSH_ORD_ALG_NEW", "PUSH_ORD_ALG_TRIG", "PUSH_ORD_ALG_CAN", "PUSH_ORD_ALG_REJ"}, answer(&S::AddPushedAlgo)},
      {{"PUSH_AIORDERS_INSERT", "PUSH_AIORDERS_UPDATE", "PUSH_AIORDERS_UPDATESTATUS"}, answer(&S::ApplyAIOrderPush)},
  };
  return table;
}

void COrderStorage::RequestOrders(const QString& accountId, const QString& accountType) {
  if (!awaitedAccounts_) awaitedAccounts_.emplace();
  awaitedAccounts_->emplace(accountId, accountType);
  RequestZoneOrders(accountId, accountType, QString());
  model_.Ask(BuildAIOrderListRequest(accountId, accountType));
}

void COrderStorage::RequestZoneOrders(const QString& accountId, const QString& accountType, const QString& zone) {
  model_.Ask(BuildOrdersListByAccountId(accountId, accountType, zone));
  requestDetails(accountId, accountType, zone);
}

void COrderStorage::requestDetails(const QString& accountId, const QString& accountType, const QString& zone) {
  model_.Ask(BuildOrderFillListRequest(accountId, accountType, zone));
  model_.Ask(BuildOrderAlgoListRequest(accountId, accountType));
}

void COrderStorage::ListOrdersWithoutZone() {
  for (const COrders& order : orders_)
    if (order.Zone.isEmpty()) AddOrder(std::make_shared<COrders>(order.Clone()));
}

void COrderStorage::OnListed(const CApiReplyData& list) {
  if (!list.requestText || !list.element.is("ANSWERS")) return;
  const XmlNode asked = XmlNode::parse(*list.requestText);
  const std::pair account(asked.attr("AccountID"), asked.attr("AccountType"));
  listedAccounts_.insert(account);
  if (awaitedAccounts_) awaitedAccounts_->erase(account);
  RowOf<COrders> incomplete;
  for (const auto& order : rowsOf<COrders>(list))
    if (missedDetails_.remove(order->OrderNo)) incomplete = order;
  if (incomplete) requestDetails(incomplete->AccountID, incomplete->AccountType, {});
}

bool COrderStorage::isLoading() const { return !model_.AllLoaded && (!awaitedAccounts_ || !awaitedAccounts_->empty()); }

void COrderStorage::Clear() {
  awaitedAccounts_.reset();
  orders_.clear();
  aiOrders_.clear();
  summaries_.clear();
  groups_.clear();
  for (auto& [zone, listed] : zoneOrders_) listed.clear();
  RecentFills.clear();
  earlyPushes_.clear();
  missedDetails_.clear();
}

void COrderStorage::ClearZone(const QString& zone) {
  model_.changes.orderLists = true;
  const auto clear = [&](auto& records) {
    for (COrders& order : records) {
      const CExchange* exchange = model_.system.GetExchange(order.Exchange);
      if (exchange && exchange->Zone == zone) records.unlink(order);
    }
  };
  clear(orders_);
  clear(summaries_);
  std::erase_if(groups_, [](const auto& group) {
    return std::ranges::none_of(group.second.Children, [](const COrders* child) { return child->isLinked(); });
  });
  zoneOrders_[zone].clear();
  std::erase_if(RecentFills, [this](const COrdersFill* fill) { return !GetOrder(fill->OrderNo); });
}

COrders* COrderStorage::GetDisplayOrder(const QString& orderNo) {
  COrders* order = GetOrder(orderNo);
  const CombinedOrder* group = groupingEnabled_ ? GetOrderGroup(order ? order->ROrderNo : orderNo) : nullptr;
  return group && (!order || group->Summary->OrderNo == orderNo) ? group->Summary : order;
}

const CombinedOrder* COrderStorage::GetOrderGroup(const QString& rOrderNo) const {
  const auto group = groups_.find(rOrderNo);
  return group == groups_.end() ? nullptr : &group->second;
}

const CombinedOrder* COrderStorage::GetOrderGroup(const COrders& order) const {
  return isPartOfWhole(order) ? GetOrderGroup(order.ROrderNo) : nullptr;
}

const std::vector<COrders*>& COrderStorage::GetZoneOrders(const QString& zone) const {
  static const std::vector<COrders*> none;
  const auto orders = zoneOrders_.find(zone);
  return orders == zoneOrders_.end() ? none : orders->second;
}

std::vector<COrders*> COrderStorage::GetRelatedOrders(const QString& orderNo) {
  std::vector<COrders*> related;
  for (COrders& order : orders_)
    if (order.ROrderNo == orderNo || order.OrderNo == orderNo) related.push_back(&order);
  return related;
}

void COrderStorage::AddOrder(const RowOf<COrders>& row) {
  model_.changes.orderLists = true;
  file(row);
}

void COrderStorage::file(const RowOf<COrders>& row) {
  if (row->OrderNo.isEmpty()) return logOnce(QStringLiteral("An order of the server has no number, and is left out"));
  const COrders* held = GetOrder(row->OrderNo);
  // An order that is pushed while the lists load may come before its exchange: it gets its zone with its next row.
  const bool isListed = held && !held->Zone.isEmpty();
  COrders& order = keep(row);
  if (isPartOfWhole(order)) group(order);
  if (!order.IsGroupChild && !isListed && !order.Zone.isEmpty()) zoneOrders_[order.Zone].push_back(&order);
  if (!held) applyEarlyPushes(order.OrderNo);
}

// What the user has acknowledged stays so when the orders are loaded again after a lost link. An order that was refused
// meanwhile needs attention. At the first logon none does: the user knows of these refusals.
COrders& COrderStorage::keep(const RowOf<COrders>& row) {
  const auto isRejected = [](const COrders& order) {
    return orderStatusFamily(order.Status) == OrderStatusFamily::Rejected;
  };
  bool neededAttention = false, wasNoted = false, wasRejected = false, couldCancel = false;
  COrders& order = orders_.fill(row, [&](const COrders& before) {
    neededAttention = before.NeedsAttention;
    wasNoted = before.AttentionNoted;
    wasRejected = isRejected(before);
    couldCancel = before.CanCancel;
  });
  if (couldCancel && !order.CanCancel) lastOrderAddedOrEndedAt_ = platform::steadyNow();
  const bool isNews =
      isRejected(order) && !wasRejected && listedAccounts_.contains({order.AccountID, order.AccountType});
  order.NeedsAttention = neededAttention || isNews;
  order.AttentionNoted = wasNoted && !isNews;
  return order;
}

void COrderStorage::group(COrders& order) {
  CombinedOrder& group = groups_[order.ROrderNo];
  if (!group.Summary) {
    group.Summary = &summaries_.fill(order.Clone());
    group.Summary->IsGroupSummary = true;
    group.Summary->Zone.clear();
  }
  group.AddChild(order);
  order.IsGroupChild = groupingEnabled_;
  if (order.Zone.isEmpty() || !group.Summary->Zone.isEmpty()) return;
  group.Summary->Zone = order.Zone;
  if (groupingEnabled_) zoneOrders_[order.Zone].push_back(group.Summary);
}

void COrderStorage::SetGroupingEnabled(bool on) {
  if (std::exchange(groupingEnabled_, on) == on) return;
  for (auto& [zone, listed] : zoneOrders_) {
    std::vector<COrders*> shown;
    for (COrders* order : listed) {
      const CombinedOrder* group = GetOrderGroup(*order);
      if (!group) shown.push_back(order);
      if (!group || order->IsGroupChild) continue;  // the parts are already replaced by the whole
      for (COrders* part : group->Children) part->IsGroupChild = on;
      if (on)
        shown.push_back(group->Summary);
      else
        shown.insert(shown.end(), group->Children.begin(), group->Children.end());
    }
    listed = std::move(shown);
  }
  model_.changes.orderLists = true;
}

void COrderStorage::AddPushedOrder(const CApiReplyData& push) {
  const auto row = std::make_shared<COrders>(COrders::CreateFromXml(push.element));
  if (!ModelHost::current().isChosen(row->AccountID, row->AccountType)) return;
  file(row);
  COrders* order = GetOrder(row->OrderNo);
  if (!order) return;
  noteChange(*order);
  lastOrderAddedOrEndedAt_ = platform::steadyNow();
  if (const auto kind = order->GetAIOrderSound(push.API)) ModelHost::current().onAIOrderSound(*kind);
}

void COrderStorage::ApplyOrderPush(const CApiReplyData& push) {
  if (keepIfEarly(push)) return;
  COrders& order = *GetOrder(push.element.attr("OrderNo"));
  const qint64 version = versionOf(push);
  if (version <= order.VersionNo) return;
  const COrders* shown = shownFor(order);
  const bool couldCancel = shown && shown->CanCancel;
  const OrderSound sound = order.UpdateFromPush(push.API, push.element, version);
  if (const auto group = groups_.find(order.ROrderNo); group != groups_.end()) group->second.UpdateSummary();
  if (couldCancel && !shown->CanCancel) lastOrderAddedOrEndedAt_ = platform::steadyNow();
  noteChange(order);
  if (sound == OrderSound::Queued) model_.options.PlayQueueSound();
  if (sound == OrderSound::Alert) model_.options.PlayAlertSound();
  if (sound == OrderSound::Filled) model_.options.PlayFexSound();
}

COrders* COrderStorage::shownFor(COrders& order) {
  return order.IsGroupChild ? GetDisplayOrder(order.ROrderNo) : &order;
}

void COrderStorage::noteChange(COrders& order) {
  if (COrders* shown = shownFor(order)) model_.changes.orders.push_back(shown);
}

void COrderStorage::AddFillRow(const RowOf<COrdersFill>& row) {
  if (!GetOrder(row->OrderNo)) missedDetails_.insert(row->OrderNo);
  model_.changes.orderLists = true;
  file(row);
}

void COrderStorage::file(const RowOf<COrdersFill>& row) {
  COrders* order = GetOrder(row->OrderNo);
  if (!order) return;
  const bool isNew = !order->FindFill(row->SeqNo);
  const COrdersFill& fill = order->AddOrUpdateFill(*row);
  if (!isNew) return;
  // Fills are listed order by order, not by time.
  const auto earlier =
      std::ranges::lower_bound(RecentFills, fill.ExecutedDateTime, std::greater(), &COrdersFill::ExecutedDateTime);
  RecentFills.insert(earlier, &fill);
}

void COrderStorage::AddPushedFill(const CApiReplyData& push) {
  if (keepIfEarly(push)) return;
  file(rowsOf<COrdersFill>(push).front());
  noteChange(*GetOrder(push.element.attr("OrderNo")));
}

void COrderStorage::AddAlgoRow(const XmlNode& row) {
  model_.changes.orderLists = true;
  const QString orderNo = row.attr("OrderNo");
  if (COrders* order = GetOrder(orderNo))
    order->AddOrUpdateAlgo(row);
  else
    missedDetails_.insert(orderNo);
}

void COrderStorage::AddPushedAlgo(const CApiReplyData& push) {
  if (keepIfEarly(push)) return;
  COrders& order = *GetOrder(push.element.attr("OrderNo"));
  order.AddOrUpdateAlgo(push.element);
  noteChange(order);
}

// True for a push of an unknown order, which is kept: the server reports from several places, so the order may follow.
bool COrderStorage::keepIfEarly(const CApiReplyData& push) {
  const QString orderNo = push.element.attr("OrderNo");
  if (GetOrder(orderNo)) return false;
  // Order numbers grow, so the first is the oldest.
  if (earlyPushes_.size() >= maxEarlyOrders && !earlyPushes_.contains(orderNo))
    earlyPushes_.erase(earlyPushes_.begin());
  earlyPushes_[orderNo].push_back(push);
  return true;
}

void COrderStorage::applyEarlyPushes(const QString& orderNo) {
  auto waiting = earlyPushes_.extract(orderNo);
  if (waiting.empty()) return;
  auto& pushes = waiting.mapped();
  std::ranges::stable_sort(pushes, {}, versionOf);
  for (const CApiReplyData& push : pushes) filings().handle(*this, push);
}

// Replaces the AI orders of one account type, since each is requested by itself.
void COrderStorage::LoadAIOrders(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWERS")) return;
  model_.changes.aiOrders = true;
  const XmlNode asked = reply.requestText ? XmlNode::parse(*reply.requestText) : XmlNode();
  for (AIOrderRecord& order : aiOrders_)
    if (!asked || (order.AccountID == asked.attr("AccountID") && order.AccountType == asked.attr("AccountType")))
      aiOrders_.unlink(order);
  for (const auto& row : rowsOf<AIOrderRecord>(reply)) {
    // A change that was pushed before the list has left an incomplete record.
    if (AIOrderRecord* held = aiOrders_.find(row->AIRefNoValue); held && held->AccountID != row->AccountID)
      aiOrders_.unlink(*held);
    if (!aiOrders_.find(row->AIRefNoValue)) aiOrders_.fill(row);
  }
}

void COrderStorage::ApplyAIOrderPush(const CApiReplyData& push) {
  model_.changes.aiOrders = true;
  AIOrderRecord pushed = AIOrderRecord::CreateFromXml(push.element);
  if (AIOrderRecord* held = aiOrders_.find(pushed.AIRefNoValue))
    held->UpdateFromPush(push.API, push.element);
  else
    aiOrders_.fill(std::move(pushed));
}

void COrderStorage::SetAIOrderFired(int aiRefNo, const QString& actionedBy) {
  AIOrderRecord* order = aiOrders_.find(aiRefNo);
  if (!order) return;
  order->Status = QStringLiteral("3");
  order->ActionedBy = actionedBy;
  order->Derive();
  model_.changes.aiOrders = true;
  model_.tellChanges();
}
