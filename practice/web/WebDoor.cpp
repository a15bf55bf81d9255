#include "practice/web/WebDoor.h"

#include <QTcpSocket>
#include <QUrl>

WebDoor::WebDoor() {
  connect(this, &QTcpServer::newConnection, this, [this] {
    while (QTcpSocket* client = nextPendingConnection()) {
      connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
      connect(client, &QTcpSocket::readyRead, this, [this, client] {
        if (client->peek(16384).contains("\r\n\r\n")) answer(*client);
      });
    }
  });
}

void WebDoor::put(const QString& path, const QByteArray& content, const QByteArray& type) {
  pages_[path] = {content, type};
}

void WebDoor::answer(QTcpSocket& client) {
  const QByteArrayList request = client.readAll().split(' ');
  const QUrl address = QUrl::fromEncoded(request.value(1));
  const auto found = pages_.constFind(address.path());
  const Page page = found == pages_.constEnd() ? Page{"<html><body>Status 404</body></html>", "text/html"} : *found;
  client.write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Type: " + page.type +
               "\r\nContent-Length: " + QByteArray::number(page.content.size()) + "\r\n\r\n");
  if (request.value(0) != "HEAD") client.write(page.content.left(breaksAfter));
  client.disconnectFromHost();
}
