#include "quotes/feed/FeedUser.h"

#include "core/Numbers.h"
#include "quotes/feed/FeedLinks.h"

QString GetQuoteFeedServer() {
  const CMDFConnector* feed = feedLinks().runningFeed();
  return feed ? feed->GetCurrentServer() : QString();
}

void SetQuoteFeedServer(const QString& server) {
  if (CMDFConnector* feed = feedLinks().runningFeed()) feed->ReconnectTo(server);
}

// A child of its window, so that it gets no messages once the window has closed.
FeedUser::FeedUser(QObject& window, QString source, QByteArray kinds)
    : QObject(&window), source_(std::move(source)), kinds_(std::move(kinds)) {}

FeedUser::~FeedUser() {
  wantOnly({});
  stopListening();
  if (hasJoined_) feedLinks().AdjustMDFConnectorRef(-1);
}

void FeedUser::onQuote(std::function<void(SealedQuote)> handle) {
  readers_.push_back([this, handle = std::move(handle)](FeedRecord bytes) {
    if (readIfWanted<QuoteKey>(bytes)) handle(SealedQuote(bytes.bytes().toByteArray()));
  });
}

void FeedUser::join() {
  hasJoined_ = feedLinks().GetMDFConnector();
  if (!hasJoined_) {
    state_ = LineState::CutOff;
    emit stateChanged();
    return;
  }
  feedLinks().AdjustMDFConnectorRef(1);
  listen();
}

// Registers for one kind only: a window gets each record of its source once per kind that it is registered for.
void FeedUser::listen() {
  if (CMDFConnector* feed = hasJoined_ ? feedLinks().runningFeed() : nullptr)
    feed->RegisterWindow(source_, kinds_.front(), targetId());
}

void FeedUser::stopListening() {
  CMDFConnector* feed = feedLinks().runningFeed();
  if (CMDFSourceSubscribers* source = feed ? feed->FindSource(GetFeedSourceCode(source_)) : nullptr)
    source->RemoveWindow(kinds_.front(), targetId());
}

void FeedUser::setSource(const QString& source) {
  if (source == source_) return;
  wantOnly({});
  stopListening();
  source_ = source;
  listen();
}

bool FeedUser::wants(const QString& code) const { return known_.contains(NormalizeFeedCode(code)); }

void FeedUser::want(const QString& code) {
  if (code.isEmpty() || wants(code)) return;
  codes_ << NormalizeFeedCode(code);
  known_ << codes_.last();
  numbers_ << leadingInt(code);
  subscribe(code);
}

void FeedUser::drop(const QString& code) {
  const QString normal = NormalizeFeedCode(code);
  if (!known_.remove(normal)) return;
  codes_.removeOne(normal);
  numbers_.remove(leadingInt(normal));
  unsubscribe(normal);
}

void FeedUser::wantOnly(const QString& code) {
  for (const QString& old : QStringList(codes_))
    if (old != NormalizeFeedCode(code)) drop(old);
  want(code);
}

void FeedUser::askAgain() {
  for (const QString& code : std::as_const(codes_)) {
    subscribe(code);
    unsubscribe(code);  // lowers the count again: the code stays subscribed
  }
}

// Only while the line is open: the feed forgets all counts when its line comes or goes.
void FeedUser::subscribe(const QString& code) {
  CMDFConnector* feed = feedLinks().runningFeed();
  if (!feed || !isLineOpen_) return;
  for (const char kind : kinds_) feed->Subscribe(code, source_, kind);
}

void FeedUser::unsubscribe(const QString& code) {
  CMDFConnector* feed = feedLinks().runningFeed();
  if (!feed || !isLineOpen_) return;
  for (const char kind : kinds_) feed->Unsubscribe(source_, code, kind);
}

qintptr FeedUser::onMessage(platform::Message& message) {
  if (const auto* records = message.payload.get<FeedRecords>())
    read(*records);
  else
    onLine(int(message.wParam));
  return 0;
}

void FeedUser::read(const FeedRecords& records) {
  const char source = GetFeedSourceCode(source_);
  for (const FeedRecord record : records) {
    if (record.source() != source) return;  // sent before the source changed
    for (const auto& reader : readers_) reader(record);
  }
  emit batchRead();
}

// Subscribes the codes as soon as the line is open. The state is Connected only after the server's first message, since
// a server that hangs still accepts connections.
void FeedUser::onLine(int event) {
  const bool isOpen = event == FeedLink::Connected || event == FeedLink::Speaking;
  if (isOpen && !std::exchange(isLineOpen_, isOpen))
    for (const QString& code : std::as_const(codes_)) subscribe(code);
  isLineOpen_ = isOpen;
  if (event == FeedLink::Speaking)
    state_ = LineState::Connected;
  else if (!isOpen && state_ == LineState::Connected)
    state_ = LineState::CutOff;
  emit stateChanged();
}
