// The TLS connection to the trading server.
//
// It lives on the thread that made it, and speaks of nothing but bytes. Before the server's certificate has proven to
// be the right one, not a byte is sent and none is handed on.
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
  // Who may have issued it. Not given: whom this computer trusts. With an empty list no connection is made.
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

  // From any thread; what one thread sends leaves in the order of its calls. The length, or 0 when nothing will be
  // sent: the connection is not (or no longer) secure, or the message is too long.
  qsizetype Send(QByteArray message);

  // Sends what is queued, but waits for no answer. The owner hears nothing of it.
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
  LinkFailure failure_ = LinkFailure::None;  // known before the socket closes
};

// True when one of the certificate's names is the domain or lies within it.
bool isWithinDomain(const QSslCertificate& certificate, const QString& domain);
