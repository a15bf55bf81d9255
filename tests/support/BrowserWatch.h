// Takes the place of the user's browser, and remembers what it was asked to open.
#pragma once

#include <QDesktopServices>
#include <QTextBrowser>
#include <QUrl>

class BrowserWatch {
 public:
  BrowserWatch() {
    QObject::connect(&relay_, &QTextBrowser::anchorClicked,
                     [this](const QUrl& address) { opened_ << address.toString(QUrl::FullyEncoded); });
    for (const char* scheme : kSchemes)
      QDesktopServices::setUrlHandler(QLatin1String(scheme), &relay_, "anchorClicked");
  }
  ~BrowserWatch() {
    for (const char* scheme : kSchemes) QDesktopServices::unsetUrlHandler(QLatin1String(scheme));
  }

  // Since the last time it was asked.
  QStringList take() { return std::exchange(opened_, {}); }

 private:
  static constexpr const char* kSchemes[] = {"mailto", "http", "https", "file"};
  // Qt calls a handler by name, and tests are built without moc: any signal with an address will do
  QTextBrowser relay_;
  QStringList opened_;
};
