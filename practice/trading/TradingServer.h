// The trading server's door: takes connections, and hands pushes to the clients that want them.
#pragma once

#include <QScopedPointer>
#include <QSslConfiguration>
#include <QTcpServer>

#include <memory>
#include <vector>

#include "core/XmlElement.h"

class PracticeMarket;
class TradingSession;

class TradingServer : public QTcpServer {
 public:
  explicit TradingServer(PracticeMarket& market);
  ~TradingServer() override;

  // For connections from now on.
  void useTls(const QSslConfiguration& tls) { tls_ = tls; }

  // A copy of the list: sending to a session may break its link, and so remove it. It is destroyed later, when no
  // function is using it any more.
  std::vector<TradingSession*> sessions() const;
  void forget(TradingSession* session);

  // <ANSWER API="…", for more attributes to follow.
  static XmlElement push(const char* name) { return XmlElement("ANSWER").attr("API", name); }
  // Sends pushes in the order in which they were made, after the answer that is being written.
  void pushToAccount(const QString& accountId, const XmlElement& push) { pushToAccount(accountId, push.text()); }
  void pushToAccount(const QString& accountId, const QString& element) { queue({accountId, element}); }
  void pushToAll(const QString& element);
  void flushPushes();

 protected:
  void incomingConnection(qintptr handle) override;

 private:
  struct Push {
    QString accountId;  // empty: for everyone
    QString element;
  };
  void queue(Push push);

  PracticeMarket& market_;
  QSslConfiguration tls_;
  std::vector<std::unique_ptr<TradingSession, QScopedPointerDeleteLater>> sessions_;
  std::vector<Push> pushes_;
  bool isFlushDue_ = false;
};
