// The practice market's web server. Pages are stored by their path, or made on request.
#pragma once

#include <QHash>
#include <QTcpServer>
#include <QUrl>

#include <functional>
#include <limits>

class WebDoor : public QTcpServer {
 public:
  WebDoor();

  // Stores a page under a path. Unknown paths answer "Status 404", as the update server does.
  void put(const QString& path, const QByteArray& content, const QByteArray& type = "text/html; charset=utf-8");
  // Makes all other pages, from their address and the browser's language; null when there is none. What a form has sent
  // stands in the address.
  std::function<QByteArray(const QUrl&, const QString&)> makePage;
  // The server stops an answer after this many bytes, as if the line had broken.
  qint64 breaksAfter = std::numeric_limits<qint64>::max();

 private:
  struct Page {
    QByteArray content, type;
  };
  void answer(QTcpSocket& client);

  QHash<QString, Page> pages_;
};
