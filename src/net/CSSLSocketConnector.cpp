#include "net/CSSLSocketConnector.h"

#include <QDebug>
#include <QSslConfiguration>

#include <algorithm>

#include "net/PeerWatch.h"

namespace {

constexpr int LastWordsLimit = 300;  // milliseconds that a closing connection may take

QSslConfiguration configuration(const TradingHost& server) {
  QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
  tls.setProtocol(QSsl::TlsV1_2OrLater);
  tls.setPeerVerifyMode(QSslSocket::VerifyPeer);
  if (server.authorities) tls.setCaCertificates(*server.authorities);
  // Asks the server to prove that its certificate was not revoked. A revoked one is refused; a missing proof is not.
  tls.setOcspStaplingEnabled(QSslSocket::supportedFeatures().contains(QSsl::SupportedFeature::Ocsp));
  return tls;
}

}  // namespace

bool isWithinDomain(const QSslCertificate& certificate, const QString& domain) {
  if (domain.isEmpty()) return false;
  QStringList names = certificate.subjectAlternativeNames().values(QSsl::DnsEntry);
  if (names.isEmpty()) names = certificate.subjectInfo(QSslCertificate::CommonName);
  return std::any_of(names.cbegin(), names.cend(), [&](const QString& name) {
    return name.compare(domain, Qt::CaseInsensitive) == 0 || name.endsWith(u'.' + domain, Qt::CaseInsensitive);
  });
}

CSSLSocketConnector::CSSLSocketConnector(Owner owner)
    : owner_(std::move(owner)),
      addresses_(
          socket_,
          {.connect = [this](const QString& host) { socket_.connectToHostEncrypted(host, server_.port, server_.host); },
           .onError = [this](QAbstractSocket::SocketError error) { onError(error); }}) {
  QObject::connect(&socket_, &QSslSocket::sslErrors, &socket_, [this](const auto& errors) { onSslErrors(errors); });
  QObject::connect(&socket_, &QSslSocket::encrypted, &socket_, [this] { onEncrypted(); });
  QObject::connect(&socket_, &QSslSocket::readyRead, &socket_, [this] { OnReceive(); });
  QObject::connect(&socket_, &QSslSocket::disconnected, &socket_, [this] {
    if (secure_) OnClose(LinkFailure::Lost);
  });
}

CSSLSocketConnector::~CSSLSocketConnector() {
  open_ = false;
  socket_.disconnect();
}

void CSSLSocketConnector::ConnectServer(const TradingHost& server) {
  server_ = server;
  failure_ = LinkFailure::None;
  open_ = true;
  if (server.authorities && server.authorities->isEmpty()) return Drop(LinkFailure::AuthorityUnreadable);
  socket_.setSslConfiguration(configuration(server));
  connectTimer_.startOnce(server.connectLimit, [this] { Drop(LinkFailure::NoAnswer); });
  addresses_.start(server.host, server.port, server.connectLimit);
}

void CSSLSocketConnector::onError(QAbstractSocket::SocketError error) {
  qWarning() << "The link to" << server_.host << "has failed:" << error;
  OnClose(failure_ == LinkFailure::None ? linkFailure(error) : failure_);
}

void CSSLSocketConnector::onSslErrors(const QList<QSslError>& errors) {
  // Ignores two errors. `onEncrypted` compares the certificate's names itself, with the domain in place of the host.
  // And a server need not prove that its certificate was not revoked.
  const auto serious = std::find_if(errors.cbegin(), errors.cend(), [](const QSslError& error) {
    return error.error() != QSslError::HostNameMismatch && error.error() != QSslError::OcspNoResponseFound;
  });
  if (serious == errors.cend()) {
    socket_.ignoreSslErrors();
    return;
  }
  addresses_.stop();
  failure_ = linkFailure(serious->error());
  qWarning("The certificate of %s was refused: %s", qUtf8Printable(server_.host),
           qUtf8Printable(serious->errorString()));
}

void CSSLSocketConnector::onEncrypted() {
  if (!isWithinDomain(socket_.peerCertificate(), server_.domain)) {
    qWarning("The certificate of %s was refused: it names no host of %s", qUtf8Printable(server_.host),
             qUtf8Printable(server_.domain));
    Drop(LinkFailure::CertificateForAnother);
    return;
  }
  addresses_.stop();
  connectTimer_.stop();
  socket_.setSocketOption(QAbstractSocket::LowDelayOption, 1);
  watchPeer(socket_);
  secure_ = true;
  owner_.onSecure();
}

void CSSLSocketConnector::OnReceive() {
  if (!secure_) return;
  if (QByteArray bytes = socket_.readAll(); !bytes.isEmpty()) owner_.onReceived(std::move(bytes));
}

qsizetype CSSLSocketConnector::Send(QByteArray message) {
  if (!secure_ || message.isEmpty() || message.size() > LongestMessage) return 0;
  const qsizetype length = message.size();
  const auto write = [this, message = std::move(message)] {
    if (!secure_) return;
    socket_.write(message);
    socket_.flush();
  };
  if (QThread::currentThread() == socket_.thread()) {
    write();
  } else {
    QMetaObject::invokeMethod(&socket_, write, Qt::QueuedConnection);
  }
  return length;
}

void CSSLSocketConnector::Close() {
  open_ = false;
  secure_ = false;
  addresses_.stop();
  connectTimer_.stop();
  if (socket_.state() == QAbstractSocket::ConnectedState) {
    if (socket_.encryptedBytesToWrite() + socket_.bytesToWrite() > 0) socket_.waitForBytesWritten(LastWordsLimit);
    socket_.disconnectFromHost();
    if (socket_.state() != QAbstractSocket::UnconnectedState) socket_.waitForDisconnected(LastWordsLimit);
  }
  socket_.abort();
}

void CSSLSocketConnector::Drop(LinkFailure why) {
  QMetaObject::invokeMethod(&socket_, [this, why] { OnClose(why); });
}

void CSSLSocketConnector::OnClose(LinkFailure why) {
  if (!open_) return;
  OnReceive();  // what came before the end still counts
  open_ = false;
  secure_ = false;
  addresses_.stop();
  connectTimer_.stop();
  // Queued, since this may run within a signal of the socket.
  QMetaObject::invokeMethod(
      &socket_,
      [this] {
        if (!open_) socket_.abort();
      },
      Qt::QueuedConnection);
  owner_.onClosed(why);
}
