#include "practice/web/WebDoor.h"

#include <QTcpSocket>
#include <QUrl>

namespace {

constexpr qint64 kLongestRequest = 64 * 1024;

// `name` in lower case.
QByteArray header(const QByteArray& request, const QByteArray& name) {
  const QByteArray head = request.left(request.indexOf("\r\n\r\n") + 2), start = "\r\n" + name + ':';
  const qsizetype at = head.toLower().indexOf(start), value = at + start.size();
  return at < 0 ? QByteArray() : head.mid(value, head.indexOf('\r', value) - value).trimmed();
}

bool isWhole(const QByteArray& request) {
  const qsizetype head = request.indexOf("\r\n\r\n") + 4;
  return head >= 4 && request.size() >= head + header(request, "content-length").toInt();
}

// The first of "zh-HK,zh;q=0.9,en;q=0.8".
QString languageOf(const QByteArray& request) {
  return QString::fromLatin1(header(request, "accept-language").split(',').first().split(';').first());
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
  if (page.content.isNull() && makePage) page.content = makePage(address, languageOf(text));
  if (page.content.isNull()) page.content = "<html><body>Status 404</body></html>";
  client.write("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Type: " + page.type +
               "\r\nContent-Length: " + QByteArray::number(page.content.size()) + "\r\n\r\n");
  if (request.value(0) != "HEAD") client.write(page.content.left(breaksAfter));
  client.disconnectFromHost();
}
