// A server of quotes of a few lines: keeps every request, and sends what the test says.
#pragma once

#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>

#include "core/XmlNode.h"
#include "net/feed/FeedCipher.h"
#include "net/frames/TransportFrame.h"
#include "net/records/RecordFields.h"
#include "support/Wait.h"

class TestFeedServer : public QTcpServer {
 public:
  explicit TestFeedServer(quint16 port = 0, const QHostAddress& address = QHostAddress::LocalHost) {
    listen(address, port);
    connect(this, &QTcpServer::newConnection, this, [this] { serve(nextPendingConnection()); });
  }

  QString address() const { return QStringLiteral("127.0.0.1:%1").arg(serverPort()); }

  std::vector<XmlNode> requests;  // DFLOGON, DFREGISTER …
  QPointer<QTcpSocket> last;
  int connections = 0;
  QByteArray greeting;  // the answer to each logon; empty: it says nothing, like a server that hangs
  FeedCipher cipher;    // active: everything is encrypted

  // "DFREGISTER 700 E OMDC" for each request of the kind, in order.
  QStringList seen(const char* name) const {
    QStringList texts;
    for (const XmlNode& request : requests) {
      if (!request.is(name)) continue;
      texts << QStringList{request.attr("Code"), request.attr("Type"), request.attr("Exg")}.join(u' ');
    }
    return texts;
  }
  bool hasSeen(const char* name, qsizetype count = 1) const { return seen(name).size() >= count; }

  void sendRaw(const QByteArray& bytes) {
    last->write(bytes);
    last->flush();
  }
  template <class Record>
  void send(const Record& record, char source = 'A') {
    const QByteArray bytes = writeRecord(record, source);
    sendRaw(cipher.isActive() ? cipher.encrypt(bytes) : bytes);
  }

 private:
  void serve(QTcpSocket* socket) {
    last = socket;
    ++connections;
    socket->write(greeting);
    auto frames = std::make_shared<RecordStream<TransportFraming>>();
    connect(socket, &QTcpSocket::readyRead, this, [this, socket, frames] {
      frames->add(socket->readAll(), [&](QByteArrayView frame) {
        requests.push_back(XmlNode::parse(TransportFramePayload(frame)).firstChild().firstChild());
      });
    });
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
  }
};
