#include "shell/frame/WebPages.h"

#include <QDesktopServices>
#include <QUrl>

#include "shell/app/CHalvexClientApp.h"

QString settingInUsersLanguage(const char* setting) {
  constexpr const char* languages[] = {"_EN", "_TW", "_CN"};
  const QString name = QLatin1String(setting) + QLatin1String(languages[theApp().GetLanguage()]);
  return theApp().m_mainStorage.system.GetSystemSettingValue(name);
}

void openSettingPage(const char* setting) { openPage(QUrl(settingInUsersLanguage(setting))); }

void openPage(const QUrl& url) {
  const bool isWeb = (url.scheme() == u"https" || url.scheme() == u"http") && !url.host().isEmpty();
  if (isWeb)
    QDesktopServices::openUrl(url);
  else if (!url.isEmpty())  // the rest of an address may hold a token, or the number of an account
    qWarning() << "An address is no web page, and stays closed. Its scheme is" << url.scheme();
}
