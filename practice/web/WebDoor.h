// The practice market's web server: pages by their path, from memory or made when somebody asks.
#pragma once

#include <QHash>
#include <QTcpServer>
#include <QUrl>

#include <functional>
#include <limits>

class WebDoor : public QTcpServer {
 public:
  WebDoor();

  // "/update/Setup.zip". A path without a page says "Status 404", as the update server does.
  void put(const QString& path, const QByteArray& content, const QByteArray& type = "text/html; charset=utf-8");
  // For whatever was not put; null when there is no such page. What a form has sent stands in the address.
  std::function<QByteArray(const QUrl&)> makePage;
  // Its answer stops after so many bytes, as if the line had broken.
  qint64 breaksAfter = std::numeric_limits<qint64>::max();

 private:
  struct Page {
    QByteArray content, type;
  };
  void answer(QTcpSocket& client);

  QHash<QString, Page> pages_;
};
