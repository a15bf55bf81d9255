#include "practice/feed/FeedClient.h"

#include <QPointer>

#include "net/records/MarketRecords.h"

using namespace Qt::StringLiterals;

FeedClient::FeedClient(std::unique_ptr<QTcpSocket> socket, const Events& events)
    : socket_(std::move(socket)), events_(events) {
  socket_->setSocketOption(QAbstractSocket::LowDelayOption, 1);
  connect(socket_.get(), &QTcpSocket::readyRead, this, [this] { onReadyRead(); });
  connect(socket_.get(), &QTcpSocket::disconnected, this, [this] { events_.onGone(*this); });
}

// The server may have gone before.
FeedClient::~FeedClient() { socket_->disconnect(this); }

void FeedClient::send(const QByteArray& record) {
  socket_->write(cipher_.isActive() ? cipher_.encrypt(record) : record);
}

void FeedClient::changeKey(const QByteArray& key, const QByteArray& iv) {
  if (!cipher_.isActive()) return;
  send(writeRecord(KeyRecord{.what = 'B', .key = key, .iv = iv}, 'A'));
  cipher_ = FeedCipher(key, iv);
}

void FeedClient::onReadyRead() {
  const QPointer<FeedClient> self = this;
  const bool isSound = incoming_.add(socket_->readAll(), [&](QByteArrayView frame) {
    const XmlNode task = XmlNode::parse(TransportFramePayload(frame));
    for (const XmlNode& message : task.children()) {
      for (const XmlNode& request : message.children()) {
        if (self) onRequest(request);
      }
    }
  });
  if (self && !isSound) cut();
}

void FeedClient::onRequest(const XmlNode& request) {
  const QString name = request.name();
  if (name == u"DFLOGON" || name == u"DFPUBLICLOGON") return logOn(request);
  const FeedTopic topic{request.attr("Exg"), request.attr("Type"), request.attr("Code")};
  if (name == u"DFUNREGISTER") topics_.remove(topic);
  if (name == u"DFREGISTER_REPLACE") topics_.remove({topic.source, topic.kind, request.attr("CodeRemove")});
  if (name != u"DFREGISTER" && name != u"DFREGISTER_REPLACE") return;
  topics_.insert(topic);
  events_.onSubscribe(*this, topic);
}

void FeedClient::logOn(const XmlNode& request) {
  if (request.is("DFPUBLICLOGON")) cipher_ = FeedCipher::fromUuid(request.attr("UUID"));
  QStringList sources;
  for (const pugi::xml_attribute flag : request.raw().attributes()) {
    if (flag.value() == "Y"_L1) sources.append(QString::fromLatin1(flag.name()));
  }
  events_.onLogon(*this, sources);
}
