// From the click on Buy, with the confirmation off, to the order's last byte on the wire: in milliseconds, half of the
// orders being faster. The whole program trades at a practice market, with its order book open.
//
// The watch starts as the mouse button's release reaches the main window. It stops at the other end, where the order
// has come through the network of this computer and out of TLS again: the sending alone takes less.
//
// The same from a price key that sends: that watch starts as the market answers with the price.
#include <QDialog>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QPushButton>
#include <QTemporaryDir>
#include <QWindow>

#include <algorithm>
#include <atomic>

#include "bench/SampleOrders.h"
#include "core/AppMessages.h"
#include "core/Deployment.h"
#include "features/Features.h"
#include "platform/windows/Application.h"
#include "practice/MarketThread.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/frame/CMainFrame.h"
#include "tests/support/PadControls.h"
#include "tests/support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kOrders = 200;
constexpr double kLimitInMilliseconds = 2;

template <class Condition>
void await(const char* what, Condition condition) {
  if (!waitFor(condition, 30000)) qFatal("%s has not come", what);
}

COrderTicketView& logOn(CHalvexClientApp& app) {
  QTimer user;  // who agrees to every notice on the way
  user.callOnTimeout([] {
    if (auto* notice = qobject_cast<QDialog*>(QApplication::activeModalWidget())) notice->accept();
  });
  user.start(10);
  CLogonInfo& logon = *app.m_pLogonInfo;
  logon.Language = 0;
  logon.LogonID = u"DEMO"_s;
  logon.LogonType = u"NS"_s;
  logon.SetPin(u"888888"_s);
  logon.LastLogonServer = logon.BuildServerList().at(0).text;
  platform::post(app.targetId(), WM_APP_START_API);
  await("The pad", [&] { return app.mainFrame().findChild<COrderTicketView*>(); });
  app.mainFrame().activateWindow();
  await("The focus", [&] { return app.mainFrame().isActiveWindow(); });
  return *app.mainFrame().findChild<COrderTicketView*>();
}

void useMouse(QWidget& button, QEvent::Type type) {
  QWidget& window = *button.window();
  const QPoint at = button.mapTo(&window, button.rect().center());
  QMouseEvent event(type, at, window.mapToGlobal(at), Qt::LeftButton,
                    type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
  QCoreApplication::sendEvent(window.windowHandle(), &event);
}

void rest() {
  QEventLoop finger;
  QTimer::singleShot(30, &finger, &QEventLoop::quit);
  finger.exec();
}

bool reportMedian(const char* name, std::vector<double> times) {
  std::nth_element(times.begin(), times.begin() + kOrders / 2, times.end());
  return report(name, times[kOrders / 2], kLimitInMilliseconds, 1);
}

}  // namespace

int main(int argc, char** argv) {
  platform::Application application(argc, argv);
  look::dress();
  application.setQuitOnLastWindowClosed(false);
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  const Stopwatch watch;
  std::atomic<double> arrival = 0, quoted = 0;
  MarketThread market;
  Deployment::use(Deployment::load(market.deploymentFile()));
  market.run([&](PracticeMarket& m) {
    m.tellsOfHolidays = false;
    m.orders.stepMs = 1;
    m.settings.of(u"880101"_s)[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK,HV_W_OrdBkHK;Y"_s;
    m.settings.of(u"880101"_s)[u"HV_OPT_CONFIRM_FLAG"_s] = u"NNN"_s;
    m.settings.of(u"880101"_s)[u"HV_KEYSTROKE_BUY"_s] = u"F1,B5THBIDSEND;"_s;
    m.traffic.onAdded = [&](const TrafficLog::Entry& entry) {
      if (entry.name == u"SYMBOL_GET_MARKETPRICE") quoted = watch.milliseconds();
      if (entry.kind == TrafficLog::Entry::Received && entry.name == u"ORDERS_CREATE") arrival = watch.milliseconds();
    };
  });

  CHalvexClientApp app;
  registerFeatures(app);
  const PadControls pad(logOn(app));
  QTimer nobodyAnswers;
  nobodyAnswers.callOnTimeout([] {
    if (auto* alert = qobject_cast<MessageDialog*>(QApplication::activeModalWidget()))
      qFatal("The program says: %s", qPrintable(alert->GetPlainText()));
  });
  nobodyAnswers.start(1000);
  std::vector<double> times;
  for (int i = 0; i < kOrders; ++i) {
    // Far below the market, and never the same twice in a row.
    pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00003"_s, .price = 3 + 0.01 * (i % 10)});
    await("The instrument", [&] { return pad.price().value() > 0; });
    QAbstractButton& buy = pad.button(u"Buy"_s);
    useMouse(buy, QEvent::MouseButtonPress);
    rest();

    const double begin = watch.milliseconds();
    useMouse(buy, QEvent::MouseButtonRelease);
    await("The answer", [&] { return pad.code().text().isEmpty(); });
    times.push_back(arrival - begin);
  }
  std::vector<double> keyTimes;
  for (int i = 0; i < kOrders; ++i) {
    pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00003"_s, .quantity = 1000.0 * (1 + i % 2), .price = 3});
    rest();
    QKeyEvent key(QEvent::KeyPress, Qt::Key_F1, Qt::NoModifier);
    QCoreApplication::sendEvent(app.mainFrame().windowHandle(), &key);
    await("The answer", [&] { return pad.code().text().isEmpty(); });
    keyTimes.push_back(arrival - quoted);
    market.run([](PracticeMarket& m) { m.orders.cancel(m.orders.all().back()); });  // or the money would run out
  }
  app.m_bClosing = app.m_bForcedOff = true;
  app.StopThreads();
  const bool isClickFast = reportMedian("order-click-ms", times);
  return reportMedian("order-key-ms", keyTimes) && isClickFast ? 0 : 1;
}
