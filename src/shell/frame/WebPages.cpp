#include "shell/frame/WebPages.h"

#include <QDesktopServices>
#include <QUrl>

#include "shell/app/CHalvexClientApp.h"

void openSettingPage(const char* setting) {
  constexpr const char* languages[] = {"_EN", "_TW", "_CN"};
  const QString name = QLatin1String(setting) + QLatin1String(languages[theApp().GetLanguage()]);
  openPage(QUrl(theApp().m_mainStorage.system.GetSystemSettingValue(name)));
}

void openPage(const QUrl& url) {
  const bool isWeb = url.scheme() == u"https" || url.scheme() == u"http";
  if (isWeb)
    QDesktopServices::openUrl(url);
  else if (!url.isEmpty())
    qWarning() << "This is no web page, and stays closed:" << url;
}
