// From the start of the process to the first painted window, and the memory taken by then: the program with its logon
// dialog, against a bare main window of the same size.
#include <QMainWindow>
#include <QProcess>
#include <QTemporaryDir>

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "features/Features.h"
#include "look/Look.h"
#include "platform/windows/Application.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr QSize windowSize(400, 520);  // about that of the logon dialog

// Ends the process with the first window that has been painted.
class EndsWithFirstWindow : public QObject {
  bool eventFilter(QObject* object, QEvent* event) override {
    if (event->type() == QEvent::Paint && object->isWidgetType() && static_cast<QWidget*>(object)->isWindow())
      QMetaObject::invokeMethod(this, [] { std::_Exit(report()); }, Qt::QueuedConnection);
    return false;
  }
  static int report() {
    QFile status("/proc/self/status");
    if (!status.open(QFile::ReadOnly)) return 1;
    for (const QByteArray& line : status.readAll().split('\n'))
      if (line.startsWith("VmHWM:")) std::puts(line.mid(6).trimmed().constData());
    std::fflush(stdout);
    return 0;
  }
};

int showProgram(int& argc, char** argv) {
  platform::Application application(argc, argv);
  application.setStyle(new look::Style);
  application.setPalette(application.style()->standardPalette());
  application.setFont(look::font(look::kSizes[0].text));
  EndsWithFirstWindow end;
  application.installEventFilter(&end);
  CHalvexClientApp app;
  app.InitInstance({QString()});
  registerFeatures(app);
  return app.RunLogonDialog();
}

int showBareWindow(int& argc, char** argv) {
  QApplication application(argc, argv);
  EndsWithFirstWindow end;
  application.installEventFilter(&end);
  QMainWindow window;
  window.resize(windowSize);
  window.show();
  return application.exec();
}

struct Figures {
  double ms = 1e9, megabytes = 1e9;
};

Figures best(const QString& what) {
  Figures figures;
  for (int run = 0; run < 12; ++run) {
    QProcess process;
    const auto begin = std::chrono::steady_clock::now();
    process.start(QCoreApplication::applicationFilePath(), {what});
    process.waitForFinished();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
    figures.ms = std::min(figures.ms, time.count());
    figures.megabytes = std::min(figures.megabytes, process.readAllStandardOutput().split(' ').first().toDouble() / 1024);
  }
  return figures;
}

}  // namespace

int main(int argc, char** argv) {
  const QByteArray what = argc > 1 ? argv[1] : "";
  if (what == "program") return showProgram(argc, argv);
  if (what == "bare") return showBareWindow(argc, argv);

  QCoreApplication application(argc, argv);
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  const Figures bare = best("bare"), ours = best("program");
  std::printf("startup_ms %.1f %.1f %.2f\n", ours.ms, bare.ms, ours.ms / bare.ms);
  std::printf("startup_mb %.1f %.1f %.2f\n", ours.megabytes, bare.megabytes, ours.megabytes / bare.megabytes);
  if (!(ours.megabytes > 0 && bare.megabytes > 0)) {
    std::fputs("No window came up: there is no screen to show it on\n", stderr);
    return 1;
  }
  return ours.ms <= 1.5 * bare.ms && ours.megabytes <= bare.megabytes + 30 ? 0 : 1;
}
