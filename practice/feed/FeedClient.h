// One client of a feed: what it has subscribed, and its line.
#pragma once

#include <QSet>
#include <QTcpSocket>

#include <functional>
#include <memory>
#include <optional>

#include "core/XmlNode.h"
#include "net/feed/FeedCipher.h"
#include "net/frames/TransportFrame.h"

// What a request names: a code, the kind of its records and their source.
struct FeedTopic {
  QString source;  // "OMDC" …
  QString kind;    // "E" quotes, "O" odd lots, "B" board prices, "I" index, "T" turnover, "F" index contract
  QString code;
  friend bool operator==(const FeedTopic&, const FeedTopic&) = default;
  friend size_t qHash(const FeedTopic& topic, size_t seed = 0) {
    return qHashMulti(seed, topic.source, topic.kind, topic.code);
  }
};

class FeedClient : public QObject {
 public:
  struct Events {
    std::function<void(FeedClient&, const QStringList& sources)> onLogon;
    std::function<void(FeedClient&, const FeedTopic&)> onSubscribe;
    std::function<void(FeedClient&)> onGone;
  };
  // Its line breaks after so many more bytes, when that is set. All clients of a server count against it.
  FeedClient(std::unique_ptr<QTcpSocket> socket, const Events& events, std::optional<qint64>& cutAfterSent);
  ~FeedClient() override;

  bool wants(const FeedTopic& topic) const { return topics_.contains(topic); }
  const QSet<FeedTopic>& topics() const { return topics_; }
  void send(const QByteArray& record);
  // Encrypted lines go on with this key.
  void changeKey(const QByteArray& key, const QByteArray& iv);
  // Breaks the line, after the server's present work.
  void cut();

 private:
  void onReadyRead();
  void onRequest(const XmlNode& request);
  void unregister(const FeedTopic& topic);
  void logOn(const XmlNode& request);

  std::unique_ptr<QTcpSocket> socket_;
  const Events& events_;
  std::optional<qint64>& cutAfterSent_;
  bool isCut_ = false;
  bool isOfDistributor_ = false;
  RecordStream<TransportFraming> incoming_;
  FeedCipher cipher_;
  QSet<FeedTopic> topics_;
};
