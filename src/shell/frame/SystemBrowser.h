// Opens web pages for QDesktopServices, which counts a page as opened as soon as the system's opener has started.
// Whether there is a browser shows only when that ends; then the client gets the address, to open the page elsewhere.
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
