// From the start of the process to the first painted window, and the memory taken by then: the program itself with its
// logon dialog, against two that link nothing but Qt's widgets: a plain logon form for the time, since any such form has
// to load fonts, and a bare main window for the memory.
#include <QProcess>
#include <QTemporaryDir>

#include <algorithm>
#include <chrono>
#include <cstdio>

namespace {

struct Figures {
  double ms = 1e9, megabytes = 1e9;
};

// All programs are ended by startup/FirstWindow.cpp, which says how much memory they took.
bool measure(const QString& program, Figures& best) {
  QProcess process;
  const auto begin = std::chrono::steady_clock::now();
  process.start(program, {});
  process.waitForReadyRead();
  const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
  process.waitForFinished();
  const double kilobytes = process.readAllStandardOutput().split(' ').first().toDouble();
  best = {std::min(best.ms, time.count()), std::min(best.megabytes, kilobytes / 1024)};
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
  const double mostMegabytes = bare.megabytes + 30;
  std::printf("startup_ms %.1f %.1f %.2f\n", ours.ms, plain.ms, ours.ms / plain.ms);
  std::printf("startup_against_bare_window_ms %.1f %.1f %.2f\n", ours.ms, bare.ms, ours.ms / bare.ms);
  std::printf("startup_mb %.1f %.1f %.2f\n", ours.megabytes, bare.megabytes, ours.megabytes / bare.megabytes);
  return ours.ms <= 1.5 * plain.ms && ours.megabytes <= mostMegabytes ? 0 : 1;
}
