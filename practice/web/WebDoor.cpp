#include "practice/web/WebDoor.h"

#include <QTcpSocket>
#include <QUrl>

namespace {

constexpr qint64 kLongestRequest = 64 * 1024;

bool isWhole(const QByteArray& request) {
  const qsizetype head = request.indexOf("\r\n\r\n") + 4;
  if (head < 4) return false;
  constexpr QByteArrayView kLength = "\r\ncontent-length:";
  const qsizetype length = request.left(head).toLower().indexOf(kLength);
  if (length < 0) return true;
  const qsizetype value = length + kLength.size();
  return request.size() >= head + request.mid(value, request.indexOf('\r', value) - value).trimmed().toInt();
}

QByteArray typeOfPath(const QString& path) {
  if (path.endsWith(u".js")) return "text/javascript";
  return path.endsWith(u".asp") ? "text/xml; charset=big5" : "text/html; charset=utf-8";
}

}  // namespace

WebDoor::WebDoor() {
  connect(this, &QTcpServer::newConnection, this, [this] {
    while (QTcpSocket* client = nextPendingConnection()) {
      connect(client, &QTcpSocket::disconnected, client, &QObject::deleteLater);
      connect(client, &QTcpSocket::readyRead, this, [this, client] {
        if (isWhole(client->peek(kLongestRequest))) answer(*client);
      });
    }
  });
}

void WebDoor::put(const QString& path, const QByteArray& content, const QByteArray& type) {
  pages_[path] = {content, type};
}

void WebDoor::answer(QTcpSocket& client) {
  const QByteArray text = client.readAll();
  const QByteArrayList request = text.split(' ');
  QUrl address = QUrl::fromEncoded(request.value(1));
  const QByteArray form = text.mid(text.indexOf("\r\n\r\n") + 4);
  if (!form.isEmpty()) address.setQuery(QString::fromUtf8(form));
  const auto found = pages_.constFind(address.path());
  Page page = found == pages_.constEnd() ? Page{{}, typeOfPath(address.path())} : *found;
  if (page.content.isNull() && makePage) page.content = makePage(address);
  if (page.content.isNull()) page.content = "<html><body>Status 404</body></html>";
  client.write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Type: " + page.type +
               "\r\nContent-Length: " + QByteArray::number(page.content.size()) + "\r\n\r\n");
  if (request.value(0) != "HEAD") client.write(page.content.left(breaksAfter));
  client.disconnectFromHost();
}
