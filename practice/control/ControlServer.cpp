#include "practice/control/ControlServer.h"

#include <QDir>
#include <QTcpSocket>
#include <QUrl>

#include "practice/PracticeMarket.h"
#include "practice/control/Commands.h"

using namespace Qt::StringLiterals;

namespace {

const QString kNotThere = u"The market of this folder does not run."_s;

// An address without blanks, which is the same for every path to the folder.
QString addressOf(const MarketFolder& folder) {
  return QUrl::fromLocalFile(QDir(folder.file("")).canonicalPath()).toString(QUrl::FullyEncoded);
}

QString answer(PracticeMarket& market, const QString& line) {
  return line.section(u' ', 0, 0) == addressOf(market.folder) ? runCommand(market, line.section(u' ', 1)) : kNotThere;
}

}  // namespace

ControlServer::ControlServer(PracticeMarket& market) {
  connect(this, &QTcpServer::newConnection, this, [this, &market] {
    QTcpSocket* socket = nextPendingConnection();
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
    connect(socket, &QTcpSocket::readyRead, this, [socket, &market] {
      while (socket->canReadLine()) {
        socket->write(answer(market, QString::fromUtf8(socket->readLine())).toUtf8() + "\n\n");
      }
    });
  });
}

QString ControlServer::tell(const MarketFolder& folder, const QString& command) {
  constexpr int kPatienceMs = 5000;
  QTcpSocket socket;
  socket.connectToHost(QHostAddress::LocalHost, folder.ports().control);
  if (!socket.waitForConnected(kPatienceMs)) return kNotThere;
  socket.write((addressOf(folder) + u' ' + command).toUtf8() + '\n');
  QByteArray answer;
  while (!answer.endsWith("\n\n") && socket.waitForReadyRead(kPatienceMs)) answer += socket.readAll();
  return QString::fromUtf8(answer).trimmed();
}
