// From the right PIN to the open desktop with eight windows, at a practice market on this machine. The risk notice is
// accepted at once.
#include <QPushButton>
#include <QTemporaryDir>

#include <cstdio>

#include "core/Deployment.h"
#include "features/Features.h"
#include "look/Look.h"
#include "platform/windows/Application.h"
#include "practice/MarketThread.h"
#include "practice/setup/ReadyUser.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CMdiBackground.h"

using namespace Qt::StringLiterals;

namespace {

constexpr double limitMs = 1000;
const QString windows =
    u"HV_W_OrdInputHK,HV_W_OrdInputHK,HV_W_OrdInputHK2,HV_W_OrdInputHK3,HV_W_OrdInputOCO,HV_W_OrdBkHK,HV_W_OrdBkHK,"
    "HV_W_Clock;Y"_s;

template <class Button>
void press(const QString& caption) {
  QWidget* dialog = QApplication::activeModalWidget();
  if (!dialog) return;
  for (auto* button : dialog->findChildren<Button*>())
    if (button->text() == caption && button->isEnabled())
      QMetaObject::invokeMethod(
          button, [button] { button->click(); }, Qt::QueuedConnection);
}

}  // namespace

int main(int argc, char** argv) {
  platform::Application application(argc, argv);
  application.setStyle(new look::Style);
  application.setFont(look::font(look::kSizes[0].text));
  application.setQuitOnLastWindowClosed(false);
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  MarketThread market;
  Deployment::use(Deployment::load(market.deploymentFile()));
  market.run([](PracticeMarket& m) {
    registerThisComputer(m, u"DEMO"_s);
    m.settings.of(u"880101"_s)[u"HV_W_Wnd"_s] = windows;
  });

  CHalvexClientApp app;
  app.InitInstance({QString()});
  registerFeatures(app);
  QElapsedTimer time;
  double ms = 0;
  QTimer user;
  user.callOnTimeout([&] {
    if (app.mainFrame().desktop().frames().size() == 8) {
      app.mainFrame().repaint();
      ms = double(time.nsecsElapsed()) / 1e6;
      return application.exit();
    }
    if (time.isValid()) return press<QPushButton>(app.GetText(103009));
    for (QWidget* dialog : application.topLevelWidgets())
      for (auto* pin : dialog->findChildren<QLineEdit*>())
        if (pin->echoMode() == QLineEdit::Password) {
          pin->setText(u"888888"_s);
          time.start();
        }
    press<QPushButton>(app.GetText(300047));
  });
  // The user types for a moment, in which the market makes its next key.
  QTimer::singleShot(2000, &user, [&] { user.start(5); });
  QTimer::singleShot(20000, &application, [&] { application.exit(1); });
  QMetaObject::invokeMethod(
      &application, [&] { app.RunLogonDialog(); }, Qt::QueuedConnection);
  const bool isOpen = application.exec() == 0;
  std::printf("desktop_ms %.0f %.0f %.2f\n", ms, limitMs, ms / limitMs);
  return isOpen && ms <= limitMs ? 0 : 1;
}
