// For benchmarks that watch whether the whole program stays fluent at a practice market on this machine.
//
// The longest pause is the longest time between two ticks of a timer that wants to tick every millisecond: no key can
// have waited longer. What the program spent in the queue for a processor on a busy machine does not count.
#pragma once

#include <QDialog>
#include <QFile>
#include <QTemporaryDir>
#include <QTimer>

#include <unistd.h>

#include "bench/SampleOrders.h"
#include "core/AppMessages.h"
#include "core/Deployment.h"
#include "features/Features.h"
#include "look/Look.h"
#include "platform/windows/Application.h"
#include "practice/MarketThread.h"
#include "shell/app/CHalvexClientApp.h"

// Milliseconds, less those in which the program's own thread was ready to run but had no processor.
inline double ownTime() {
  static const Stopwatch watch;
  QFile statistics(QStringLiteral("/proc/self/task/%1/schedstat").arg(getpid()));
  const double queued = statistics.open(QIODevice::ReadOnly) ? statistics.readAll().split(' ').value(1).toDouble() : 0;
  return watch.milliseconds() - queued / 1e6;
}

// Watches for as long as it lives.
class LongestPause {
 public:
  // `onTick` is told the time.
  explicit LongestPause(std::function<void(double)> onTick = {}) {
    pulse_.setTimerType(Qt::PreciseTimer);
    pulse_.callOnTimeout([this, onTick] {
      const double time = tick();
      if (onTick) onTick(time);
    });
    pulse_.start(1);
  }
  double milliseconds() {
    tick();
    return longest_;
  }

 private:
  double tick() {
    const double time = ownTime();
    longest_ = std::max(longest_, time - std::exchange(last_, time));
    return time;
  }

  QTimer pulse_;
  double last_ = ownTime(), longest_ = 0;
};

// A benchmark's main function. DEMO is logging on when `measure` begins, and agrees to every message from then on.
inline int measureAtMarket(int argc, char** argv, void (*prepare)(PracticeMarket&),
                           int (*measure)(CHalvexClientApp&, MarketThread&)) {
  platform::Application application(argc, argv);
  look::dress();
  application.setQuitOnLastWindowClosed(false);
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  MarketThread market;
  Deployment::use(Deployment::load(market.deploymentFile()));
  market.run(prepare);

  CHalvexClientApp app;
  registerFeatures(app);
  QTimer user;
  user.callOnTimeout([] {
    if (auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget())) dialog->accept();
  });
  user.start(50);
  CLogonInfo& logon = *app.m_pLogonInfo;
  logon.Language = 0;
  logon.LogonID = QStringLiteral("DEMO");
  logon.LogonType = QStringLiteral("NS");
  logon.SetPin(QStringLiteral("888888"));
  logon.LastLogonServer = logon.BuildServerList().at(0).text;
  platform::post(app.targetId(), WM_APP_START_API);

  const int result = measure(app, market);
  app.m_bClosing = app.m_bForcedOff = true;
  app.StopThreads();
  return result;
}
