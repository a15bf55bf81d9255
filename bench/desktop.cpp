// From the right PIN to the open desktop with eight windows, at a practice market on this machine; and from
// there to the larger hotkey dialog, with all its pages.
#include <QTemporaryDir>

#include <cstdio>

#include "bench/DemoDesktop.h"
#include "core/Deployment.h"
#include "practice/MarketThread.h"
#include "prefs/hotkeys/HotkeyDialogs.h"

namespace {

// True within the limit.
bool report(const char* measure, double ms, double limitMs) {
  std::printf("%s %.0f %.0f %.2f\n", measure, ms, limitMs, ms / limitMs);
  return ms <= limitMs;
}

// Until it is painted.
double msToOpenHotkeys() {
  QElapsedTimer time;
  time.start();
  CKeystrokeView dialog;
  dialog.show();
  dialog.grab();
  return double(time.nsecsElapsed()) / 1e6;
}

}  // namespace

int main(int argc, char** argv) {
  platform::Application application(argc, argv);
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  MarketThread market;
  Deployment::use(Deployment::load(market.deploymentFile()));
  market.run(DemoDesktop::prepare);

  DemoDesktop desktop(application);
  desktop.logOn([&](double ms) {
    const bool isDesktopInTime = report("desktop_ms", ms, 1000);
    const bool isDialogInTime = report("hotkey_dialog_ms", msToOpenHotkeys(), 100);
    application.exit(isDesktopInTime && isDialogInTime ? 0 : 1);
  });
  QTimer::singleShot(20000, &application, [&] {
    std::fputs("The desktop did not open.\n", stderr);
    application.exit(1);
  });
  return application.exec();
}
