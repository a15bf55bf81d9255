// An address on this computer, like http://127.0.0.1:40123/, that leads this user's browser on to a web page, and no
// other user's. For pages whose address logs the client on: what a browser is started with can be read by every user.
#pragma once

#include <QTcpServer>

#include "platform/Clock.h"

class QUrl;

class PageLink : public QTcpServer {
 public:
  // Closes and deletes itself after a minute: any browser has started by then.
  PageLink(const QUrl& page, QObject* parent);

  // Empty when the computer has given no port.
  QUrl address() const;

 private:
  platform::Timer end_;
};
