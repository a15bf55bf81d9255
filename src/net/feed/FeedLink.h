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
#include <semaphore>

#include "net/HostConnector.h"
#include "net/feed/FeedCipher.h"
#include "net/feed/FeedFraming.h"
#include "net/feed/FeedRecords.h"
#include "net/feed/FeedSilence.h"
#include "platform/Clock.h"
#include "platform/MessageThread.h"
#include "platform/Messages.h"

struct FeedLogon {
  QString request;  // the XML element that logs on
  QString session;
  FeedCipher cipher;  // active when the server encrypts what it sends from now on
};

struct FeedLinkSettings {
  QStringList servers;  // "host:port"; each attempt takes the next one
  FeedFraming::Kind framing = FeedFraming::Plain;
  std::function<FeedLogon()> logon;  // for each connection anew, on the link's thread
  std::chrono::seconds heartbeat{30};
  bool heartbeatWhenIdleOnly = false;
  bool compress = false;
  bool mayBeEncrypted = false;  // else records that bring a key mean nothing
};

class FeedLink : public platform::MessageThread {
 public:
  // What the owner is told, as message ids.
  enum Event {
    Connected = 1,   // the connection stands; also when the server's program hangs
    NotReached = 2,  // the next attempt follows by itself
    Lost = 3,        // the connection has ended; here, too, the next attempt follows
    Connecting = 4,  // payload: QString, the server
    Quiet = 5,       // nothing has come for a while: the owner calls `askAgain`, if it has a code for it
    Speaking = 6,    // the server has said its first word on this line
    Records = 8,     // payload: FeedBatch; answered with `takeNext`
  };

  FeedLink(platform::TargetId owner, FeedLinkSettings settings);
  ~FeedLink() override;

  // Dropped when the line is down: after each `Connected` the owner asks anew for what it wants.
  void SendText(const QString& request);
  // Registers once more a code for which the server has sent a record: unless it hangs, it sends one again.
  void askAgain(const QString& request);
  void takeNext();
  // Connects to this server instead of the present one. After its loss, the next one of the list follows.
  void ReconnectTo(const QString& server);
  // Closes the connection for good and ends the thread, after what was sent before. Returns at once; false when the
  // thread has ended already.
  bool finish();

 protected:
  bool initInstance() override;
  void exitInstance() override;

 private:
  quint16 port() const;
  void Connect(const QString& chosen = {});  // by the user; without one, to the next of the list
  void awaitServer();
  void OnConnect();
  void SendLogon();
  void OnReceive();
  void onRecord(QByteArrayView bytes);
  void changeKey(FeedRecord record);
  void followCipher();
  void write(const QString& request, const QString& session = {});
  void restartHeartbeat();
  void hangUp(const char* why);
  void OnClose(const char* why);
  void ScheduleReconnect();
  void postBatch();
  void postFirst();
  void tell(Event event, platform::Payload payload = {});

  const platform::TargetId owner_;
  const FeedLinkSettings settings_;
  std::counting_semaphore<> finished_{0};

  // All below belongs to the thread.
  std::unique_ptr<QTcpSocket> socket_;
  std::unique_ptr<HostConnector> addresses_;
  platform::Timer connect_;  // the next attempt, or the end of the present one
  platform::Timer heartbeat_;
  FeedSilence silence_;
  QString server_;
  bool connected_ = false;
  bool hasSpoken_ = false;  // on this line
  RecordStream<FeedFraming> stream_;
  FeedCipher cipher_;
  int unreadable_ = 0;
  std::deque<FeedBatch> waiting_;
  bool ownerIsBusy_ = false;
};
