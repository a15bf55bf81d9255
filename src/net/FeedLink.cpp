#include "net/FeedLink.h"

#include <QRandomGenerator>

#include "net/PeerWatch.h"
#include "net/TransportFrame.h"

namespace {

using namespace std::chrono_literals;

constexpr auto RetryAfter = 5s;
constexpr auto SilenceLimit = 3s;
constexpr char Heartbeat[] = "<TASK><MESSAGE Type=\"APIReq\" Reference=\"1\"><DFHEARTBEAT /></MESSAGE></TASK>";

enum Command { Send, TakeNext, Reconnect };

}  // namespace

FeedLink::FeedLink(platform::TargetId owner, FeedLinkSettings settings)
    : owner_(owner), settings_(std::move(settings)), stream_({settings_.framing}) {}

FeedLink::~FeedLink() { stop(); }

void FeedLink::send(const QString& request) { post({Send, 0, 0, std::make_unique<QString>(request)}); }
void FeedLink::takeNext() { post({TakeNext, 0, 0, {}}); }
void FeedLink::reconnectTo(const QString& server) { post({Reconnect, 0, 0, std::make_unique<QString>(server)}); }

bool FeedLink::initInstance() {
  socket_ = std::make_unique<QTcpSocket>();
  QObject::connect(socket_.get(), &QTcpSocket::connected, socket_.get(), [this] { onConnected(); });
  QObject::connect(socket_.get(), &QTcpSocket::readyRead, socket_.get(), [this] { onReadyRead(); });
  QObject::connect(socket_.get(), &QTcpSocket::errorOccurred, socket_.get(), [this] { onEnded(); });
  connectToServer();
  return true;
}

void FeedLink::exitInstance() {
  retry_.stop();
  heartbeat_.stop();
  socket_->disconnect();
  socket_.reset();
}

void FeedLink::onThreadMessage(platform::Message& message) {
  switch (message.id) {
    case Send:
      if (connected_) write(*message.payload.get<QString>());
      break;
    case TakeNext:
      ownerIsBusy_ = false;
      postBatch();
      break;
    case Reconnect:
      nextServer_ = *message.payload.get<QString>();
      hangUp(0s);
      break;
  }
}

void FeedLink::connectToServer() {
  const QStringList& servers = settings_.servers;
  server_ = std::exchange(nextServer_, {});
  if (server_.isEmpty() && !servers.isEmpty()) server_ = servers[QRandomGenerator::global()->bounded(servers.size())];
  socket_->connectToHost(server_.section(u':', 0, 0), server_.section(u':', 1, 1).toUShort());
}

void FeedLink::onConnected() {
  watchPeer(*socket_, SilenceLimit);
  socket_->setSocketOption(QAbstractSocket::LowDelayOption, 1);
  FeedLogon logon = settings_.logon();
  cipher_ = std::move(logon.cipher);
  stream_.clear();
  stream_.framing().kind = cipher_.isActive() ? FeedFraming::Encrypted : settings_.framing;
  connected_ = true;
  write(logon.request);
  restartHeartbeat();
  tell(Connected, std::make_unique<QString>(server_));
}

void FeedLink::onEnded() {
  qWarning("Quotes from %s: %s", qUtf8Printable(server_), qUtf8Printable(socket_->errorString()));
  hangUp(RetryAfter);
}

void FeedLink::hangUp(std::chrono::milliseconds retryAfter) {
  heartbeat_.stop();
  socket_->abort();
  if (batch_) tell(Records, std::move(batch_));
  tell(std::exchange(connected_, false) ? Lost : NotReached);
  retry_.startOnce(retryAfter, [this] { connectToServer(); });
}

void FeedLink::onReadyRead() {
  if (!connected_) return;
  const QByteArray bytes = socket_->readAll();
  const bool whole = stream_.add(bytes, [this](QByteArrayView record) { onRecord(record); });
  if (const qint64 skipped = stream_.takeSkipped()) {
    qWarning("Quotes from %s: %lld bytes were skipped: %s", qUtf8Printable(server_), qlonglong(skipped),
             stream_.skippedWhy());
  }
  if (settings_.heartbeatWhenIdleOnly) restartHeartbeat();
  postBatch();
  if (whole) return;
  qWarning("Quotes from %s: the server sent %s; connecting anew.", qUtf8Printable(server_), stream_.broken());
  hangUp(RetryAfter);
}

void FeedLink::onRecord(QByteArrayView bytes) {
  const QByteArray plain = cipher_.isActive() ? cipher_.decrypt(bytes) : QByteArray();
  const RecordView record(cipher_.isActive() ? QByteArrayView(plain) : bytes);
  if (record.length() < RecordView::ShortestRecord) return;
  if (record.type() == "0500") {
    changeKey(record);
    return;
  }
  if (record.type() == "2116" || record.type() == "2401") return;  // nobody reads them
  if (!batch_) batch_ = std::make_unique<FeedBatch>();
  batch_->add(record.bytes());
}

void FeedLink::changeKey(RecordView record) {
  constexpr qsizetype KeyAt = 52, IvAt = 68, End = 84;
  const char what = record.character(51);
  if (record.length() < (what == 'K' ? IvAt : End)) return;
  if (what == 'B' || what == 'K') cipher_.setKey(record.part(KeyAt, FeedCipher::KeyLength));
  if (what == 'B' || what == 'V') cipher_.setIv(record.part(IvAt, FeedCipher::KeyLength));
  stream_.framing().kind = cipher_.isActive() ? FeedFraming::Encrypted : settings_.framing;
}

void FeedLink::write(const QString& request) {
  const QByteArray utf8 = request.toUtf8();
  socket_->write(settings_.compress ? EncodeTransportFrame(utf8)
                                    : BuildTransportFrame(utf8, quint32(utf8.size()), PlainFrame));
}

void FeedLink::restartHeartbeat() {
  heartbeat_.start(settings_.heartbeat, [this] { write(Heartbeat); });
}

void FeedLink::postBatch() {
  if (!batch_ || ownerIsBusy_) return;
  ownerIsBusy_ = true;
  tell(Records, std::move(batch_));
}

void FeedLink::tell(Event event, platform::Payload payload) { platform::post(owner_, event, 0, 0, std::move(payload)); }
