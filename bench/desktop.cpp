// From the right PIN to the open desktop with eight windows, at a practice market on this machine.
#include <QTemporaryDir>

#include <cstdio>

#include "bench/DemoDesktop.h"
#include "core/Deployment.h"
#include "practice/MarketThread.h"

int main(int argc, char** argv) {
  constexpr double limitMs = 1000;
  platform::Application application(argc, argv);
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  MarketThread market;
  Deployment::use(Deployment::load(market.deploymentFile()));
  market.run(DemoDesktop::prepare);

  DemoDesktop desktop(application);
  desktop.logOn([&](double ms) {
    std::printf("desktop_ms %.0f %.0f %.2f\n", ms, limitMs, ms / limitMs);
    application.exit(ms <= limitMs ? 0 : 1);
  });
  QTimer::singleShot(20000, &application, [&] {
    std::fputs("The desktop did not open.\n", stderr);
    application.exit(1);
  });
  return application.exec();
}
