#include "orders/ai/CAIOrderProcessor.h"

#include <utility>

#include "net/records/FeedRecord.h"

void CAIOrderProcessor::AddOrder(const QString& symbol, int aiRefNo, bool registers) {
  const std::lock_guard guard(lock_);
  const auto [entry, isNew] = orders_.try_emplace(symbol);
  entry->second.insert(aiRefNo);
  if (isNew && registers) subscribe_(symbol, true);
}

void CAIOrderProcessor::RemoveOrder(const QString& symbol, int aiRefNo) {
  const std::lock_guard guard(lock_);
  const auto entry = orders_.find(symbol);
  if (entry == orders_.end()) return;
  entry->second.erase(aiRefNo);
  if (!entry->second.empty()) return;
  orders_.erase(entry);
  subscribe_(symbol, false);
}

void CAIOrderProcessor::SubscribeAllSymbols() const {
  const std::lock_guard guard(lock_);
  for (const auto& [symbol, orders] : orders_) subscribe_(symbol, true);
}

void CAIOrderProcessor::OnQuoteRecord(const QByteArray& record) {
  if (FeedRecord(record).type() != "2112") return;
  const std::lock_guard guard(lock_);
  quotes_.push_back(record);
}

std::deque<QByteArray> CAIOrderProcessor::takeQuotes() {
  const std::lock_guard guard(lock_);
  return std::exchange(quotes_, {});
}
