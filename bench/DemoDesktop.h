// For benchmarks of the whole program: a practice market on this machine, and a user who logs on to it as DEMO.
#pragma once

#include <QDialog>
#include <QLineEdit>
#include <QProcess>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTimer>

#include "bench/Report.h"
#include "core/Deployment.h"
#include "features/Features.h"
#include "look/Look.h"
#include "platform/windows/Application.h"
#include "practice/MarketThread.h"
#include "practice/setup/ReadyUser.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/windows/Command.h"
#include "tests/support/MarketOrders.h"
#include "tests/support/Wait.h"
#include "web/WebPage.h"

// Ends the benchmark: it has nothing to measure.
[[noreturn]] inline void giveUp(const QString& why) {
  std::printf("%s: %s\n", qPrintable(QCoreApplication::applicationName()), qPrintable(why));
  std::fflush(stdout);
  std::_Exit(1);
}

template <class Condition>
void await(const char* what, Condition condition) {
  if (!waitFor(condition, 60000)) giveUp(QStringLiteral("waited in vain for %1").arg(QLatin1String(what)));
}

// Until the first quote page has painted its prices: those of the asks wear the colour of Sell.
inline void awaitQuotePage() {
  WebPage* page = theApp().m_windows.find(WindowKind::RealTimeQuoteView)
                      ? theApp().m_windows.find(WindowKind::RealTimeQuoteView)->findChild<WebPage*>()
                      : nullptr;
  await("the prices of the quote page", [&] {
    letTimePass(10);
    const QImage column = page ? page->grab({170, 0, 1, page->height()}).toImage() : QImage();
    for (int y = 0; y < column.height(); ++y)
      if (column.pixel(0, y) == look::kSell.rgb()) return true;
    return false;
  });
}

class DemoMarket : public MarketThread {
 public:
  // `prepare` runs on the market's thread.
  explicit DemoMarket(void (*prepare)(PracticeMarket&) = nullptr) {
    qputenv("HALVEX_SETTINGS", settings_.filePath("settings.json").toUtf8());
    Deployment::use(Deployment::load(deploymentFile()));
    run([&](PracticeMarket& market) {
      registerThisComputer(market, "DEMO");
      market.tellsOfHolidays = false;
      if (prepare) prepare(market);
    });
  }

  // This benchmark once more, in a process that is the program alone: the market's memory and time don't count there.
  // Its arguments are the role and the market's deployment file.
  void startProgram(QProcess& program, const QString& role) const {
    program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    program.start(QCoreApplication::applicationFilePath(), {role, deploymentFile()});
  }

 private:
  QTemporaryDir settings_;
};

// The program with its desktop open. Its user agrees to every message.
class DemoDesktop {
 public:
  DemoDesktop() {
    qputenv("HALVEX_PLUGINS", HALVEX_BINARY_DIR "/src");
    look::dress();
    QApplication::setQuitOnLastWindowClosed(false);
    app_.emplace().InitInstance({QString()});
    registerFeatures(*app_);
    user_.callOnTimeout([this] { answer(); });
    // The user types for a moment, in which the market makes its next key.
    QTimer::singleShot(2000, &user_, [this] { user_.start(5); });
    app_->RunLogonDialog();
    await("the desktop", [this] { return app_->layout().isOpen(); });
    user_.setInterval(500);
  }
  ~DemoDesktop() {
    app_->m_bClosing = app_->m_bForcedOff = true;
    app_->StopThreads();
  }

  double millisecondsSincePin() const { return sincePin_->milliseconds(); }

 private:
  void answer() {
    auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
    if (!dialog) return;
    if (app_->layout().isOpen()) {
      qWarning() << "The user agrees to" << dialog->metaObject()->className() << dialog->windowTitle();
      return dialog->accept();
    }
    if (sincePin_) return press(*dialog, Text::Agree);
    for (auto* pin : dialog->findChildren<QLineEdit*>())
      if (pin->echoMode() == QLineEdit::Password) pin->setText("888888");
    sincePin_.emplace();
    press(*dialog, Text::LogInButton);
  }

  void press(const QDialog& dialog, int textId) {
    for (auto* button : dialog.findChildren<QPushButton*>())
      if (button->text() == app_->GetText(textId) && button->isEnabled())
        QMetaObject::invokeMethod(button, &QPushButton::click, Qt::QueuedConnection);
  }

  std::optional<CHalvexClientApp> app_;
  QTimer user_;
  std::optional<Stopwatch> sincePin_;
};

// A benchmark's main function. `measure` begins with the desktop open, and says whether all limits hold.
inline int measureAtMarket(int argc, char** argv, void (*prepare)(PracticeMarket&),
                           bool (*measure)(CHalvexClientApp&, MarketThread&)) {
  const platform::Application application(argc, argv);
  DemoMarket market(prepare);
  const DemoDesktop desktop;
  return measure(theApp(), market) ? 0 : 1;
}

// For a part that needs a fresh program. True when its limits hold.
inline bool runAgainWith(const char* program, const char* argument) {
  std::fflush(stdout);
  return QProcess::execute(QString::fromLocal8Bit(program), {QLatin1String(argument)}) == 0;
}
