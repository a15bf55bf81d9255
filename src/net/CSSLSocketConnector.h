// The TLS connection to the trading server.
//
// Works on the thread that made it. Sends and hands on no byte before the server's certificate has been accepted.
#pragma once

#include <QSslCertificate>
#include <QSslSocket>

#include <atomic>
#include <functional>
#include <optional>

#include "net/HostConnector.h"
#include "net/LinkFailure.h"
#include "platform/Clock.h"

// What has to be known about a trading server to connect to it.
struct TradingHost {
  QString host;
  quint16 port = 443;
  // The certificate must name this domain or a host within it.
  QString domain;
  // The authorities that may have issued it. Without a value, those that this computer trusts; with an empty list, no
  // connection is made.
  std::optional<QList<QSslCertificate>> authorities;

  // For the connection and the handshake together.
  std::chrono::milliseconds connectLimit = std::chrono::seconds(15);
};

class CSSLSocketConnector {
 public:
  struct Owner {
    std::function<void()> onSecure;
    std::function<void(QByteArray)> onReceived;
    // Once for each `ConnectServer` that ends without `Close`, whether it was secure before or not.
    std::function<void(LinkFailure)> onClosed;
  };

  // One TLS record, as the servers read them.
  static constexpr qsizetype LongestMessage = 16384;

  explicit CSSLSocketConnector(Owner owner);
  ~CSSLSocketConnector();

  // Returns at once; the owner hears how it went.
  void ConnectServer(const TradingHost& server);

  // From any thread; the messages of one thread are sent in the order of its calls. Returns the length, or 0 when
  // nothing will be sent: the connection is not secure, or the message is longer than `LongestMessage`.
  qsizetype Send(QByteArray message);

  // Sends what is queued, then closes without waiting for an answer. `onClosed` is not called.
  void Close();
  // From any thread: ends the connection at once, and the owner hears the reason.
  void Drop(LinkFailure why);

  bool isSecure() const { return secure_; }
  QSslCertificate peerCertificate() const { return socket_.peerCertificate(); }

 private:
  void onError(QAbstractSocket::SocketError error);
  void onSslErrors(const QList<QSslError>& errors);
  void onEncrypted();
  void OnReceive();
  void OnClose(LinkFailure why);

  Owner owner_;
  TradingHost server_;
  QSslSocket socket_;
  HostConnector addresses_;
  platform::Timer connectTimer_;
  std::atomic<bool> secure_ = false;
  bool open_ = false;
  LinkFailure failure_ = LinkFailure::None;  // why the certificate was refused; the socket then only reports an error
};

// True when one of the certificate's names is the domain or lies within it.
bool isWithinDomain(const QSslCertificate& certificate, const QString& domain);
