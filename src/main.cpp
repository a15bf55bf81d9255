#include <clocale>
#include <cstdio>
#include <string_view>

#include "core/CLogFile.h"
#include "core/CrashReport.h"
#include "core/Version.h"
#include "core/VersionNumber.h"
#include "features/Features.h"
#include "look/Look.h"
#include "platform/windows/Application.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/ProgramStart.h"
#include "shell/app/SystemEnd.h"
#include "shell/frame/SystemBrowser.h"
#include "web/WebEngineLoader.h"

namespace {

struct Outcome {
  int exitCode = 0;
  QString program;
  std::optional<QStringList> restartArguments;
};

int runSession(CHalvexClientApp& app) {
  registerFeatures(app);
  const SystemEnd end(app);
  SystemBrowser browser;
  // Within the event loop, so that whatever ends it also ends the dialogs.
  const auto logOn = [&] {
    if (!app.RunLogonDialog()) QCoreApplication::exit();
  };
  QMetaObject::invokeMethod(qApp, logOn, Qt::QueuedConnection);
  return QCoreApplication::exec();
}

Outcome run(int& argc, char** argv) {
  QApplication::setDesktopSettingsAware(false);  // a theme would put its own font in place of the look's
  platform::Application application(argc, argv);
  application.setApplicationName(QStringLiteral("halvex"));
  application.setDesktopFileName(QStringLiteral("halvex"));  // the desktop finds name and icon there
  application.setApplicationVersion(GetAppVersionText());
  // Between the logon and the main window there is a moment without any.
  application.setQuitOnLastWindowClosed(false);
  installCrashReports();
  CLogFile::holdMessages();
#ifdef LC_MESSAGES
  std::setlocale(LC_MESSAGES, "C");  // the system's own texts for errors only go to the log: in English
#endif
  paintPagesWithoutOpenGl();
  look::dress();
  application.setWindowIcon(CHalvexClientApp::GetAppIcon());

  // Asked first: after an update, the file that runs has another name.
  Outcome outcome{.program = application.applicationFilePath()};
  CHalvexClientApp app;
  if (app.InitInstance(application.arguments())) outcome.exitCode = runSession(app);
  outcome.restartArguments = app.restartArguments();
  return outcome;
}

}  // namespace

int main(int argc, char** argv) {
  // Every version has to answer this: no update is installed before it has.
  if (argc == 2 && argv[1] == std::string_view("--version")) return std::puts(HALVEX_VERSION) < 0;
  const Outcome outcome = run(argc, argv);
  if (outcome.restartArguments && !startAnew(outcome.program, *outcome.restartArguments)) return 1;
  return outcome.exitCode;
}
