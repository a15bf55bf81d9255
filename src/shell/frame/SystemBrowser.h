// Opens web pages for QDesktopServices, which counts a page as opened as soon as the system's opener has started.
// Whether there is a browser shows only when that ends; then the client gets the address, to open the page elsewhere.
//
// An address may log the client on, and every user of the computer sees what programs are started with. So the browser
// is started with a file instead, which only the client can read, and which leads on to the address.
#pragma once

#include <QObject>

class QUrl;

class SystemBrowser : public QObject {
  Q_OBJECT
 public:
  SystemBrowser();
  ~SystemBrowser() override;

 public slots:
  void open(const QUrl& url);
};
