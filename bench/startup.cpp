// From the start of the process to the first painted window, and the memory taken by then: the program itself with its
// logon dialog, against two that link nothing but Qt's widgets: a plain logon form for the time, since any such form has
// to load fonts, and a bare main window for the memory.
#include <QProcess>
#include <QTemporaryDir>

#include "bench/Report.h"

namespace {

struct Figures {
  double ms = 1e9, megabytes = 1e9;
};

// All programs are ended by startup/FirstWindow.cpp, which says how much memory they took.
bool measure(const QString& program, Figures& best) {
  QProcess process;
  const Stopwatch watch;
  process.start(program, {});
  process.waitForReadyRead();
  const double ms = watch.milliseconds();
  process.waitForFinished();
  const double kilobytes = process.readAllStandardOutput().split(' ').first().toDouble();
  best = {std::min(best.ms, ms), std::min(best.megabytes, kilobytes / 1024)};
  if (kilobytes <= 0)
    std::fprintf(stderr, "%s showed no window: %s\n", qPrintable(program), process.readAllStandardError().data());
  return kilobytes > 0;
}

}  // namespace

int main(int argc, char** argv) {
  QCoreApplication application(argc, argv);
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  qputenv("LD_PRELOAD", HALVEX_BINARY_DIR "/bench/libfirst_window.so");
  Figures bare, plain, ours;
  // In turn, so that whatever else the machine does hits all.
  for (int run = 0; run < 50; ++run)
    if (!measure(HALVEX_BINARY_DIR "/bench/bare_window", bare) ||
        !measure(HALVEX_BINARY_DIR "/bench/plain_logon", plain) || !measure(HALVEX_BINARY_DIR "/src/halvex", ours))
      return 1;
  const bool isFast = report("startup-ms", ours.ms, plain.ms, 1.5);
  return report("startup-mb", ours.megabytes, bare.megabytes + 30, 1) && isFast ? 0 : 1;
}
