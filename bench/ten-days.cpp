// One busy trading day's pushes, played ten times over to the program with eight windows open: its memory after the
// last day against that after the first. The program has a process of its own, so that the market's memory doesn't
// count.
//
// The argument says how many times faster than life a day passes. At 60 the measure takes 55 minutes.
#include <QProcess>
#include <QSocketNotifier>
#include <QTemporaryDir>

#include <cstdio>

#include "bench/DemoDesktop.h"
#include "core/Deployment.h"
#include "practice/MarketThread.h"

namespace {

constexpr double limit = 1.02;
constexpr int days = 10;
constexpr double secondsOfADay = 5.5 * 3600;
constexpr double usualSpeed = 2000;
constexpr int actionsOfADay = 3000;
constexpr double actionsPerSecond = 300;

struct Figures {
  double megabytes = 0;
  qint64 pushes = 0;
};

struct PushCounter : CApiProcessor {
  void OnApiPush(const CApiReplyData&) override { ++count; }
  qint64 count = 0;
};

double residentMegabytes() {
  QFile status("/proc/self/status");
  if (status.open(QFile::ReadOnly))
    for (const QByteArray& line : status.readAll().split('\n'))
      if (line.startsWith("VmRSS:")) return line.mid(6).trimmed().split(' ').first().toDouble() / 1024;
  return 0;
}

// Tells its figures when the desktop is open, and again for each line that it reads.
int beProgram(int& argc, char** argv, const QString& deploymentFile) {
  platform::Application application(argc, argv);
  Deployment::use(Deployment::load(deploymentFile));
  DemoDesktop desktop(application);
  PushCounter pushes;
  const auto tell = [&] {
    std::printf("%f %lld\n", residentMegabytes(), pushes.count);
    std::fflush(stdout);
  };
  desktop.logOn([&](double) {
    theApp().RegisterProcessor(pushes);
    tell();
  });
  QSocketNotifier asked(fileno(stdin), QSocketNotifier::Read);
  QObject::connect(&asked, &QSocketNotifier::activated, [&] { std::getchar() == EOF ? application.exit() : tell(); });
  return application.exec();
}

Figures told(QProcess& program) {
  while (!program.canReadLine())
    if (!program.waitForReadyRead()) return {};
  const QList<QByteArray> words = program.readLine().trimmed().split(' ');
  return {words.first().toDouble(), words.last().toLongLong()};
}

Figures ask(QProcess& program) {
  program.write("\n");
  return told(program);
}

template <class Condition>
void waitUntil(MarketThread& market, Condition holds) {
  while (!market.run(holds)) QThread::msleep(20);
}

// Returns the seconds that it took.
double tradeForADay(MarketThread& market) {
  QElapsedTimer time;
  time.start();
  market.run([](PracticeMarket& m) {
    m.traffic.clear();
    m.busyClient.start(*m.accounts.find(DemoDesktop::account, "M"), actionsOfADay, actionsPerSecond);
  });
  waitUntil(market, [](PracticeMarket& m) { return !m.busyClient.isRunning(); });
  market.run([](PracticeMarket& m) { m.prices.freeze(true); });
  QThread::sleep(1);  // for what the exchange has yet to answer
  return double(time.elapsed()) / 1000;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc == 3 && argv[1] == QByteArray("program")) return beProgram(argc, argv, QString::fromLocal8Bit(argv[2]));

  QCoreApplication application(argc, argv);
  const double speed = argc > 1 ? QByteArray(argv[1]).toDouble() : usualSpeed;
  if (speed <= 0) return std::fputs("The speed is a number above 0.\n", stderr), 1;
  const QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath("settings.json").toUtf8());
  MarketThread market;
  Deployment::use(Deployment::load(market.deploymentFile()));
  market.run([](PracticeMarket& m) {
    DemoDesktop::prepare(m);
    m.tellsOfHolidays = false;
  });
  QProcess program;
  program.start(QCoreApplication::applicationFilePath(), {"program", market.deploymentFile()});
  if (told(program).megabytes <= 0) return std::fputs("The program's desktop did not open.\n", stderr), 1;

  const double recordedSeconds = tradeForADay(market);
  const Figures recorded = ask(program);
  market.run([&](PracticeMarket& m) { m.replay.start(recordedSeconds / (secondsOfADay / speed), days); });
  waitUntil(market, [](PracticeMarket& m) { return m.replay.roundsLeft() < days; });
  const Figures first = ask(program);
  waitUntil(market, [](PracticeMarket& m) { return !m.replay.isRunning(); });
  const Figures last = ask(program);
  program.closeWriteChannel();
  program.waitForFinished();

  std::printf("ten-days-mb %.1f %.1f %.3f\n", last.megabytes, first.megabytes, last.megabytes / first.megabytes);
  std::fprintf(stderr, "The program heard %lld pushes on the day itself, and %lld in ten days more\n", recorded.pushes,
               last.pushes - recorded.pushes);
  // A program that has dropped out on the way takes no more memory either.
  const bool heardAllDays = recorded.pushes >= actionsOfADay && last.pushes > days * recorded.pushes;
  return heardAllDays && last.megabytes <= limit * first.megabytes ? 0 : 1;
}
