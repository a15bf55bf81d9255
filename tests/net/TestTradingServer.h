// A trading server of a few lines, on this computer and with a certificate of the test's choice. It runs in the
// test's own event loop.
#pragma once

#include <QSslConfiguration>
#include <QSslKey>
#include <QSslServer>
#include <QSslSocket>

#include "core/XmlNode.h"
#include "net/frames/TransportFrame.h"
#include "practice/setup/CertificateAuthority.h"

class TestTradingServer : public QSslServer {
 public:
  explicit TestTradingServer(const KeyAndCertificate& identity) {
    QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
    tls.setPrivateKey(QSslKey(identity.key, QSsl::Ec));
    tls.setLocalCertificate(QSslCertificate(identity.certificate));
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);
    tls.setCaCertificates({});  // reading the system's for each connection takes longer than all else
    setSslConfiguration(tls);
    listen(QHostAddress::LocalHost);
    connect(this, &QSslServer::pendingConnectionAvailable, this, [this] {
      while (auto* socket = static_cast<QSslSocket*>(nextPendingConnection())) serve(socket);
    });
  }

  // Called with each MESSAGE; what it returns is sent back inside <TASK>.
  std::function<QString(const XmlNode& message)> answer;
  QStringList received;  // whole envelopes
  qint64 bytes = 0;      // of decrypted data, whatever they mean
  QPointer<QSslSocket> last;

  // To the client that came last.
  void send(const QString& messages) { sendRaw(envelope(messages)); }
  void sendRaw(const QByteArray& data) {
    last->write(data);
    last->flush();
  }

  static QString message(const char* type, const QString& reference, const QString& content) {
    return QStringLiteral("<MESSAGE Type=\"%1\" Session=\"S%5\" Reference=\"%2\">%3</MESSAGE>")
        .arg(QLatin1String(type), reference, content);
  }

 private:
  static QByteArray envelope(const QString& messages) {
    return EncodeTransportFrame(("<TASK>" + messages + "</TASK>").toUtf8());
  }

  void serve(QSslSocket* socket) {
    last = socket;
    socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    auto frames = std::make_shared<RecordStream<TransportFraming>>();
    const auto read = [this, socket, frames] {
      const QByteArray data = socket->readAll();
      bytes += data.size();
      frames->add(data, [&](QByteArrayView frame) {
        const QByteArray text = TransportFramePayload(frame);
        received << QString::fromUtf8(text);
        if (!answer) return;
        const QString reply = answer(XmlNode::parse(text).firstChild());
        if (!reply.isEmpty()) socket->write(envelope(reply));
      });
    };
    connect(socket, &QSslSocket::readyRead, this, read);
    connect(socket, &QSslSocket::disconnected, socket, &QObject::deleteLater);
    read();
  }
};
