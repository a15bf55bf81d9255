// The practice market's web server: pages by their path, from memory.
#pragma once

#include <QHash>
#include <QTcpServer>

class WebDoor : public QTcpServer {
 public:
  WebDoor();

  // "/update/Setup.zip". A path without a page says "Status 404", as the update server does.
  void put(const QString& path, const QByteArray& content, const QByteArray& type = "text/html; charset=utf-8");
  // Its answer stops after so many bytes, as if the line had broken. Never with -1.
  qint64 breaksAfter = -1;

 private:
  struct Page {
    QByteArray content, type;
  };
  void answer(QTcpSocket& client);

  QHash<QString, Page> pages_;
};
