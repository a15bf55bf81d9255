#include "net/feed/CMDFSourceSubscribers.h"

#include <algorithm>

#include "core/AppMessages.h"
#include "net/feed/CMDFConnector.h"
#include "net/feed/FeedLink.h"
#include "net/records/StockRecords.h"
#include "net/records/UsQuoteRecords.h"

void CMDFSourceSubscribers::AddWindow(char category, platform::TargetId window) {
  const Window wanted{category, window};
  if (std::find(windows_.begin(), windows_.end(), wanted) == windows_.end()) windows_.push_back(wanted);
}

void CMDFSourceSubscribers::RemoveWindow(char category, platform::TargetId window) {
  std::erase(windows_, Window{category, window});
}

void CMDFSourceSubscribers::AddCodeRef(const QString& code, const QString& quoteRequest) {
  Code& wanted = codes_[code];
  ++wanted.users;
  if (!quoteRequest.isEmpty()) wanted.quoteRequest = quoteRequest;
}

int CMDFSourceSubscribers::ReleaseCodeRef(const QString& code) {
  const auto found = codes_.find(code);
  if (found == codes_.end()) return 0;
  if (--found->users > 0) return found->users;
  codes_.erase(found);
  return 0;
}

QString CMDFSourceSubscribers::AnyQuoteRequest() const {
  QString any;
  for (const Code& code : codes_) {
    if (code.quoteRequest.isEmpty()) continue;
    any = code.quoteRequest;
    if (code.isKnown) break;
  }
  return any;
}

void CMDFSourceSubscribers::noteKnown(const QString& code) {
  const auto known = codes_.find(NormalizeFeedCode(code));
  if (known != codes_.end()) known->isKnown = true;
}

void CMDFSourceSubscribers::Dispatch(const std::shared_ptr<const FeedBatch>& batch) {
  if (windows_.empty()) return;
  const FeedRecords records(batch, source_);
  if (records.isEmpty()) return;
  for (const FeedRecord record : records) {
    if (const auto stock = readRecord<StockRecord>(record)) noteKnown(stock->code);
    if (const auto symbol = readRecord<UsSymbolRecord>(record)) noteKnown(symbol->symbol);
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
