#include "net/feed/CMDFSourceSubscribers.h"

#include <algorithm>

#include "core/AppMessages.h"
#include "net/feed/CMDFConnector.h"
#include "net/feed/FeedLink.h"
#include "net/records/OddLotRecords.h"
#include "net/records/StockRecords.h"
#include "net/records/UsQuoteRecords.h"

void CMDFSourceSubscribers::AddWindow(char category, platform::TargetId window) {
  const Window wanted{category, window};
  if (std::find(windows_.begin(), windows_.end(), wanted) == windows_.end()) windows_.push_back(wanted);
}

void CMDFSourceSubscribers::RemoveWindow(char category, platform::TargetId window) {
  std::erase(windows_, Window{category, window});
}

int CMDFSourceSubscribers::ReleaseCodeRef(const QString& code) {
  const auto found = codes_.find(code);
  if (found == codes_.end()) return 0;
  if (--found->users > 0) return found->users;
  if (found->knownAs) lastKnown_ = {code, found->knownAs};
  codes_.erase(found);
  return 0;
}

void CMDFSourceSubscribers::ClearCodes() {
  codes_.clear();
  lastKnown_.reset();
}

std::optional<CMDFSourceSubscribers::Known> CMDFSourceSubscribers::FindKnown() const {
  for (const auto& [code, entry] : codes_.asKeyValueRange())
    if (entry.knownAs) return Known{code, entry.knownAs};
  return lastKnown_;
}

void CMDFSourceSubscribers::noteKnown(const QString& code, char category) {
  const auto known = codes_.find(NormalizeFeedCode(code));
  if (known != codes_.end()) known->knownAs = category;
}

void CMDFSourceSubscribers::Dispatch(const std::shared_ptr<const FeedBatch>& batch) {
  if (windows_.empty()) return;
  const FeedRecords records(batch, source_);
  if (records.isEmpty()) return;
  for (const FeedRecord record : records) {
    if (const auto stock = readRecord<StockRecord>(record)) noteKnown(stock->code, 'E');
    if (const auto symbol = readRecord<UsSymbolRecord>(record)) noteKnown(symbol->symbol, 'E');
    if (const auto prices = readRecord<BoardPricesRecord>(record)) noteKnown(QString::number(prices->code), 'B');
  }
  PostToWindows(FeedLink::Records, &records);
}

void CMDFSourceSubscribers::PostToWindows(int what, const FeedRecords* records) {
  std::erase_if(windows_, [&](const Window& window) {
    platform::Payload payload;
    if (records) payload = std::make_unique<FeedRecords>(*records);
    const bool hasGone = !platform::post(window.target, WM_APP_FEED_DATA, what, 0, std::move(payload));
    return hasGone;
  });
}
