#include "net/feed/FeedLink.h"

#include <QMetaEnum>
#include <QRandomGenerator>

#include "net/PeerWatch.h"
#include "net/frames/TransportFrame.h"
#include "net/records/MarketRecords.h"

namespace {

using namespace std::chrono_literals;

constexpr auto ConnectLimit = 10s;
// The pause before the next attempt is drawn at random: all clients lose a server that restarts in the same moment, and
// must not come back in the same moment.
constexpr int ShortestPause = 5'000, LongestPause = 15'000;  // milliseconds
// The user may turn the mouse wheel over the list of servers: only the last one chosen is connected to.
constexpr auto SwitchAfter = 500ms;
constexpr auto FinishLimit = 1s;
// So few that the windows handle a batch in a fraction of a millisecond, and stay responsive.
constexpr size_t LargestBatch = 1000;

}  // namespace

FeedLink::FeedLink(platform::TargetId owner, FeedLinkSettings settings)
    : owner_(owner),
      settings_(std::move(settings)),
      silence_({.askAgain = [this] { tell(Quiet); }, .hangUp = [this] { hangUp("the server has fallen silent"); }}),
      stream_({settings_.framing}) {}

FeedLink::~FeedLink() {
  // The thread comes to this after the requests that were posted before, so those are still sent.
  if (finish()) finished_.try_acquire_for(FinishLimit);
  stop();
}

bool FeedLink::finish() {
  return post([this] { quit(); });
}

void FeedLink::SendText(const QString& request) {
  post([=, this] {
    if (!connected_) return;
    const bool isAnswered = request.startsWith(u"<DFREGISTER");  // by the present record of the code
    if (isAnswered && !hasSpoken_ && !connect_.isActive()) awaitServer();
    write(request);
  });
}

void FeedLink::askAgain(const QString& request) {
  post([this] { silence_.onAsked(); });
  SendText(request);
}

void FeedLink::takeNext() {
  post([this] {
    ownerIsBusy_ = false;
    postBatch();
  });
}

void FeedLink::ReconnectTo(const QString& server) {
  post([=, this] {
    hangUp("another server was chosen");
    connect_.startOnce(SwitchAfter, [=, this] { Connect(server); });
  });
}

bool FeedLink::initInstance() {
  socket_ = std::make_unique<QTcpSocket>();
  QObject::connect(socket_.get(), &QTcpSocket::connected, socket_.get(), [this] { OnConnect(); });
  QObject::connect(socket_.get(), &QTcpSocket::readyRead, socket_.get(), [this] { OnReceive(); });
  const auto nameOf = [](auto error) { return QMetaEnum::fromType<decltype(error)>().valueToKey(error); };
  addresses_ = std::make_unique<HostConnector>(
      *socket_, HostConnector::Owner{.connect = [this](const QString& host) { socket_->connectToHost(host, port()); },
                                     .onError = [=, this](auto error) { OnClose(nameOf(error)); }});
  // Begins anywhere in the list, so that all servers get clients.
  Connect(settings_.servers.value(QRandomGenerator::global()->bounded(quint32(settings_.servers.size()))));
  return true;
}

void FeedLink::exitInstance() {
  connect_.stop();
  heartbeat_.stop();
  silence_.onClosed();
  socket_->disconnect();
  socket_->flush();
  addresses_.reset();
  socket_.reset();
  finished_.release();
}

quint16 FeedLink::port() const { return server_.section(u':', 1, 1).toUShort(); }

void FeedLink::Connect(const QString& chosen) {
  const QStringList& servers = settings_.servers;
  server_ = chosen.isEmpty() && !servers.isEmpty() ? servers[(servers.indexOf(server_) + 1) % servers.size()] : chosen;
  socket_->abort();
  tell(Connecting, std::make_unique<QString>(server_));
  awaitServer();
  addresses_->start(server_.section(u':', 0, 0), port(), ConnectLimit);
}

// Goes on to the next server unless this one takes the connection, or answers the first code, in time.
void FeedLink::awaitServer() {
  connect_.startOnce(ConnectLimit, [this] {
    hangUp("the server doesn't answer");
    Connect();  // after such a wait without another pause
  });
}

void FeedLink::OnConnect() {
  addresses_->stop();
  connect_.stop();
  watchPeer(*socket_);
  socket_->setSocketOption(QAbstractSocket::LowDelayOption, 1);
  stream_.clear();
  connected_ = true;
  hasSpoken_ = false;
  silence_.onConnected();
  SendLogon();
  restartHeartbeat();
  tell(Connected);
}

void FeedLink::SendLogon() {
  FeedLogon logon = settings_.logon();
  cipher_ = std::move(logon.cipher);
  followCipher();
  write(logon.request, logon.session);
}

void FeedLink::followCipher() {
  stream_.framing().kind = cipher_.isActive() ? FeedFraming::Encrypted : settings_.framing;
}

void FeedLink::hangUp(const char* why) {
  addresses_->stop();
  socket_->abort();
  OnClose(why);
}

void FeedLink::OnClose(const char* why) {
  qWarning("Quotes from %s: %s", qUtf8Printable(server_), why);
  heartbeat_.stop();
  silence_.onClosed();
  while (!waiting_.empty()) postFirst();
  ScheduleReconnect();
  tell(std::exchange(connected_, false) ? Lost : NotReached);
}

void FeedLink::ScheduleReconnect() {
  const std::chrono::milliseconds pause(QRandomGenerator::global()->bounded(ShortestPause, LongestPause));
  connect_.startOnce(pause, [this] { Connect(); });
}

void FeedLink::OnReceive() {
  if (!connected_) return;
  silence_.onReceived();
  connect_.stop();
  if (!std::exchange(hasSpoken_, true)) tell(Speaking);
  const bool whole = stream_.add(socket_->readAll(), [this](QByteArrayView record) { onRecord(record); });
  if (const qint64 skipped = stream_.takeSkipped()) {
    qWarning("Quotes from %s: %lld bytes were skipped: %s", qUtf8Printable(server_), qlonglong(skipped),
             stream_.skippedWhy());
  }
  if (const int unreadable = std::exchange(unreadable_, 0)) {
    qWarning("Quotes from %s: %d records could not be decrypted", qUtf8Printable(server_), unreadable);
  }
  if (settings_.heartbeatWhenIdleOnly) restartHeartbeat();
  postBatch();
  if (!whole) hangUp(stream_.broken());
}

void FeedLink::onRecord(QByteArrayView bytes) {
  QByteArray plain;
  if (cipher_.isActive()) {
    plain = cipher_.decrypt(bytes);
    bytes = plain;
    if (bytes.size() < FeedRecord::ShortestRecord) {
      ++unreadable_;
      return;
    }
  }
  const FeedRecord record(bytes);
  if (record.is(KeyRecord::Type)) return changeKey(record);
  if (record.is("2116") || record.is("2401")) return;  // no window reads them
  if (waiting_.empty() || waiting_.back().size() == LargestBatch) waiting_.emplace_back();
  waiting_.back().add(bytes);
}

void FeedLink::changeKey(FeedRecord record) {
  const auto change = readRecord<KeyRecord>(record);
  if (!change || !settings_.mayBeEncrypted) return;
  if (change->hasKey()) cipher_.setKey(change->key);
  if (change->hasIv()) cipher_.setIv(change->iv);
  followCipher();
}

void FeedLink::write(const QString& request, const QString& session) {
  const QString attribute = session.isEmpty() ? QString() : QStringLiteral("Session=\"%1\" ").arg(session);
  const QByteArray utf8 = QStringLiteral("<TASK><MESSAGE Type=\"APIReq\" %1Reference=\"1\">%2</MESSAGE></TASK>")
                              .arg(attribute, request)
                              .toUtf8();
  socket_->write(settings_.compress ? EncodeTransportFrame(utf8)
                                    : BuildTransportFrame(utf8, quint32(utf8.size()), PlainFrame));
}

void FeedLink::restartHeartbeat() {
  heartbeat_.start(settings_.heartbeat, [this] { write(QStringLiteral("<DFHEARTBEAT />")); });
}

void FeedLink::postBatch() {
  if (waiting_.empty() || ownerIsBusy_) return;
  ownerIsBusy_ = true;
  postFirst();
}

void FeedLink::postFirst() {
  tell(Records, std::make_unique<FeedBatch>(std::move(waiting_.front())));
  waiting_.pop_front();
}

void FeedLink::tell(Event event, platform::Payload payload) { platform::post(owner_, event, 0, 0, std::move(payload)); }
