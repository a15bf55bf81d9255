#include "practice/control/ControlServer.h"

#include <QTcpSocket>

#include "practice/PracticeMarket.h"
#include "practice/control/Commands.h"

using namespace Qt::StringLiterals;

ControlServer::ControlServer(PracticeMarket& market) {
  connect(this, &QTcpServer::newConnection, this, [this, &market] {
    QTcpSocket* socket = nextPendingConnection();
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
    connect(socket, &QTcpSocket::readyRead, this, [socket, &market] {
      while (socket->canReadLine()) {
        socket->write(runCommand(market, QString::fromUtf8(socket->readLine())).toUtf8() + "\n\n");
      }
    });
  });
}

QString ControlServer::tell(quint16 port, const QString& line) {
  constexpr int kPatienceMs = 5000;
  QTcpSocket socket;
  socket.connectToHost(QHostAddress::LocalHost, port);
  if (!socket.waitForConnected(kPatienceMs)) return u"No market runs there."_s;
  socket.write(line.toUtf8() + '\n');
  QByteArray answer;
  while (!answer.endsWith("\n\n") && socket.waitForReadyRead(kPatienceMs)) answer += socket.readAll();
  return QString::fromUtf8(answer).trimmed();
}
