#include "shell/frame/PageLink.h"

#include <QFile>
#include <QTcpSocket>
#include <QUrl>
#include <QtEndian>

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

constexpr qint64 kLongestRequest = 64 * 1024;

// 127.0.0.1:40123 as "0100007F:9CBB": so the system's list of connections writes it.
QByteArray listed(const QHostAddress& address, quint16 port) {
  return QString::asprintf("%08X:%04X", qToBigEndian(address.toIPv4Address()), port).toLatin1();
}

// True when the list names the same user for both ends of the connection.
bool isWithinOneUser(const QTcpSocket& connection) {
  const QByteArray here = listed(connection.localAddress(), connection.localPort());
  const QByteArray there = listed(connection.peerAddress(), connection.peerPort());
  QByteArray userHere, userThere;
  QFile list(u"/proc/net/tcp"_s);
  if (!list.open(QFile::ReadOnly)) return false;
  for (const QByteArray& line : list.readAll().split('\n')) {
    constexpr int kFrom = 1, kTo = 2, kUser = 7;
    const QByteArrayList columns = line.simplified().split(' ');
    if (columns.size() <= kUser) continue;
    if (columns[kFrom] == here && columns[kTo] == there) userHere = columns[kUser];
    if (columns[kFrom] == there && columns[kTo] == here) userThere = columns[kUser];
  }
  return !userThere.isEmpty() && userThere == userHere;
}

}  // namespace

PageLink::PageLink(const QUrl& page, QObject* parent) : QTcpServer(parent) {
  const QByteArray answer = "HTTP/1.1 302 Found\r\nLocation: " + page.toEncoded() +
                            "\r\nCache-Control: no-store\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
  connect(this, &QTcpServer::newConnection, this, [this, answer] {
    while (QTcpSocket* browser = nextPendingConnection()) {
      connect(browser, &QTcpSocket::disconnected, browser, &QObject::deleteLater);
      connect(browser, &QTcpSocket::readyRead, browser, [browser, answer] {
        if (!browser->peek(kLongestRequest).contains("\r\n\r\n")) return;
        browser->readAll();
        if (isWithinOneUser(*browser)) browser->write(answer);
        browser->disconnectFromHost();
      });
    }
  });
  listen(QHostAddress::LocalHost);
  end_.startOnce(1min, [this] {
    close();
    deleteLater();
  });
}

QUrl PageLink::address() const { return isListening() ? QUrl(u"http://127.0.0.1:%1/"_s.arg(serverPort())) : QUrl(); }
