#include "shell/frame/WebPages.h"

#include <QDesktopServices>
#include <QUrl>

#include "controls/edit/SelectAllEdit.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"

namespace {

// Shows the address for the user to open elsewhere: a payment may wait for the page.
class UnopenedPage : public CAlertDlg {
 public:
  explicit UnopenedPage(const QUrl& url) : url_(url) { SetText(Text::PageUnopened); }

 protected:
  void prepare() override {
    CAlertDlg::prepare();
    auto* address = new SelectAllEdit;
    address->setText(url_.toString(QUrl::FullyEncoded));
    address->setCursorPosition(0);
    address->setReadOnly(true);
    address->setMinimumWidth(260);
    addBesideButtons(address);
  }

 private:
  const QUrl url_;
};

}  // namespace

QString settingInUsersLanguage(const char* setting) {
  constexpr const char* languages[] = {"_EN", "_TW", "_CN"};
  const QString name = QLatin1String(setting) + QLatin1String(languages[theApp().GetLanguage()]);
  return theModel().system.GetSystemSettingValue(name);
}

void openSettingPage(const char* setting) { openPage(QUrl(settingInUsersLanguage(setting))); }

void showAddress(const QUrl& url) { UnopenedPage(url).DoModal(); }

void openPage(const QUrl& url) {
  const bool isWeb = (url.scheme() == u"https" || url.scheme() == u"http") && !url.host().isEmpty();
  if (isWeb && !QDesktopServices::openUrl(url)) showAddress(url);
  if (!isWeb && !url.isEmpty())  // the rest of an address may hold a token, or the number of an account
    qWarning() << "An address is no web page, and stays closed. Its scheme is" << url.scheme();
}
