// The line to a server of quotes. It keeps itself up: connects, logs on, stays awake with heartbeats, and connects
// again after a loss.
//
// It lives on a thread of its own and tells its owner, a message target, what happens. The owner confirms each batch
// of records that it takes; what arrives meanwhile makes up the next one. So a busy window thread gets fewer and larger
// batches, an idle one gets every record at once.
#pragma once

#include <QStringList>
#include <QTcpSocket>

#include <deque>
#include <functional>

#include "net/feed/FeedCipher.h"
#include "net/feed/FeedFraming.h"
#include "net/feed/FeedRecords.h"
#include "platform/Clock.h"
#include "platform/MessageThread.h"

struct KeyRecord;

struct FeedLogon {
  QString request;  // an element, as all that is sent
  QString session;
  FeedCipher cipher;  // active when the server encrypts what it sends from now on
};

struct FeedLinkSettings {
  QStringList servers;  // "host:port"; each attempt picks one of them at random
  FeedFraming::Kind framing = FeedFraming::Plain;
  std::function<FeedLogon()> logon;  // for each connection anew, on the link's thread
  std::chrono::seconds heartbeat{30};
  bool heartbeatWhenIdleOnly = false;
  bool compress = false;
};

class FeedLink : public platform::MessageThread {
 public:
  // What the owner is told, as message ids.
  enum Event {
    Connected = 1,   // payload: QString, the server
    NotReached = 2,  // the next attempt follows by itself
    Lost = 3,        // so it does here
    Records = 8,     // payload: FeedBatch; answered with `takeNext`
  };

  FeedLink(platform::TargetId owner, FeedLinkSettings settings);
  ~FeedLink() override;

  // Dropped when the line is down: after each `Connected` the owner asks anew for what it wants.
  void send(const QString& request);
  void takeNext();
  // Leaves the present server for this one. After the next loss, any of the list will do again.
  void reconnectTo(const QString& server);

 protected:
  bool initInstance() override;
  void onThreadMessage(platform::Message& message) override;
  void exitInstance() override;

 private:
  void connectToServer();
  void onConnected();
  void onReadyRead();
  void onRecord(QByteArrayView bytes);
  void changeKey(const KeyRecord& change);
  void write(const QString& request, const QString& session = {});
  void restartHeartbeat();
  void hangUp(const char* why, std::chrono::milliseconds retryAfter);
  void onEnded(const char* why, std::chrono::milliseconds retryAfter);
  void postBatch();
  void postFirst();
  void tell(Event event, platform::Payload payload = {});

  const platform::TargetId owner_;
  const FeedLinkSettings settings_;

  // All below belongs to the thread.
  std::unique_ptr<QTcpSocket> socket_;
  platform::Timer connect_;  // the next attempt, or the end of the present one
  platform::Timer heartbeat_;
  QString nextServer_;
  QString server_;
  bool connected_ = false;
  RecordStream<FeedFraming> stream_;
  FeedCipher cipher_;
  int unreadable_ = 0;
  std::deque<FeedBatch> waiting_;
  bool ownerIsBusy_ = false;
};
