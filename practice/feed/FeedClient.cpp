#include "practice/feed/FeedClient.h"

#include "net/records/MarketRecords.h"
#include "practice/control/Faults.h"

using namespace Qt::StringLiterals;

FeedClient::FeedClient(std::unique_ptr<QTcpSocket> socket, const Events& events, std::optional<qint64>& cutAfterSent)
    : socket_(std::move(socket)), events_(events), cutAfterSent_(cutAfterSent) {
  socket_->setSocketOption(QAbstractSocket::LowDelayOption, 1);
  connect(socket_.get(), &QTcpSocket::readyRead, this, [this] { onReadyRead(); });
  connect(socket_.get(), &QTcpSocket::disconnected, this, [this] { events_.onGone(*this); });
}

// The server may be destroyed already: the socket must not call it.
FeedClient::~FeedClient() { socket_->disconnect(this); }

void FeedClient::send(const QByteArray& record) {
  if (isCut_) return;
  QByteArray bytes = cipher_.isActive() ? cipher_.encrypt(record) : record;
  const bool isCutDue = isCutWithin(bytes, cutAfterSent_);
  socket_->write(bytes);
  if (isCutDue) cut();
}

void FeedClient::cut() {
  isCut_ = true;
  const auto hangUp = [this] {
    socket_->flush();
    socket_->abort();
  };
  QMetaObject::invokeMethod(this, hangUp, Qt::QueuedConnection);
}

void FeedClient::changeKey(const QByteArray& key, const QByteArray& iv) {
  if (!cipher_.isActive()) return;
  send(writeRecord(KeyRecord{.what = 'B', .key = key, .iv = iv}, 'A'));
  cipher_ = FeedCipher(key, iv);
}

void FeedClient::onReadyRead() {
  const bool isSound = incoming_.add(socket_->readAll(), [&](QByteArrayView frame) {
    const XmlNode task = XmlNode::parse(TransportFramePayload(frame));
    for (const XmlNode& message : task.children()) {
      for (const XmlNode& request : message.children()) onRequest(request);
    }
  });
  if (!isSound) cut();
}

void FeedClient::onRequest(const XmlNode& request) {
  const QString name = request.name();
  if (name == u"DFLOGON" || name == u"DFPUBLICLOGON") return logOn(request);
  const FeedTopic topic{request.attr("Exg"), request.attr("Type"), request.attr("Code")};
  if (name == u"DFUNREGISTER") unregister(topic);
  if (name == u"DFREGISTER_REPLACE") topics_.remove({topic.source, topic.kind, request.attr("CodeRemove")});
  if (name != u"DFREGISTER" && name != u"DFREGISTER_REPLACE") return;
  topics_.insert(topic);
  events_.onSubscribe(*this, topic);
}

// A client of the feed unsubscribes a code for all kinds of records, one of the distributor for a single kind.
void FeedClient::unregister(const FeedTopic& topic) {
  topics_.removeIf([&](const FeedTopic& one) {
    return one.source == topic.source && one.code == topic.code && (!isOfDistributor_ || one.kind == topic.kind);
  });
}

void FeedClient::logOn(const XmlNode& request) {
  isOfDistributor_ = request.has("AdvanceMode");
  if (request.is("DFPUBLICLOGON")) cipher_ = FeedCipher::fromUuid(request.attr("UUID"));
  QStringList sources;
  for (const pugi::xml_attribute flag : request.raw().attributes()) {
    if (flag.value() == "Y"_L1) sources.append(QString::fromLatin1(flag.name()));
  }
  events_.onLogon(*this, sources);
}
