#include <QProcess>

#include "core/CLogFile.h"
#include "core/CrashReport.h"
#include "core/Version.h"
#include "features/Features.h"
#include "look/Look.h"
#include "platform/windows/Application.h"
#include "resources/icons/ResourceIcons.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int programIcon = 354;

void dress(QApplication& application) {
  application.setStyle(new look::Style);
  application.setPalette(application.style()->standardPalette());
  application.setFont(look::font(look::kSizes[0].text));
  application.setWindowIcon(resourceIcon(programIcon));
}

int run(CHalvexClientApp& app) {
  registerFeatures(app);
  // Within the event loop, so that whatever ends it also ends the dialogs.
  const auto logOn = [&] {
    if (!app.RunLogonDialog()) QCoreApplication::exit();
  };
  QMetaObject::invokeMethod(qApp, logOn, Qt::QueuedConnection);
  return QCoreApplication::exec();
}

}  // namespace

int main(int argc, char** argv) {
  platform::Application application(argc, argv);
  application.setApplicationName(QStringLiteral("halvex"));
  application.setApplicationVersion(GetAppVersionText());
  // Between the logon and the main window there is a moment without any.
  application.setQuitOnLastWindowClosed(false);
  installCrashReports();
  CLogFile::holdMessages();
  dress(application);

  int result = 0;
  std::optional<QStringList> restartArguments;
  {
    CHalvexClientApp app;
    if (app.InitInstance(application.arguments())) result = run(app);
    restartArguments = app.restartArguments();
  }
  if (restartArguments) QProcess::startDetached(application.applicationFilePath(), *restartArguments);
  return result;
}
