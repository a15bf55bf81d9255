// One busy trading day's pushes, played ten times over to the default desktop while the prices of its quote page
// move: the program's memory after the last day against that after the first.
//
// The argument says how many times faster than life a day passes. At 60 the measure takes 55 minutes.
#include <QSocketNotifier>

#include "bench/DemoDesktop.h"
#include "bench/Usage.h"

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

// Tells its figures when the desktop is open, and again for each line that it reads.
int beProgram(int& argc, char** argv, const QString& deploymentFile) {
  platform::Application application(argc, argv);
  Deployment::use(Deployment::load(deploymentFile));
  const DemoDesktop desktop;
  awaitQuotePage();
  PushCounter pushes;
  const auto tell = [&] {
    std::printf("%f %lld\n", residentMegabytes(), pushes.count);
    std::fflush(stdout);
  };
  theApp().RegisterProcessor(pushes);
  tell();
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
    m.busyClient.start(*m.accounts.find(kDemoAccount, "M"), actionsOfADay, actionsPerSecond);
  });
  waitUntil(market, [](PracticeMarket& m) { return !m.busyClient.isRunning(); });
  QThread::sleep(1);  // for what the exchange has yet to answer
  return double(time.elapsed()) / 1000;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc == 3 && argv[1] == QByteArray("program")) return beProgram(argc, argv, QString::fromLocal8Bit(argv[2]));

  QCoreApplication application(argc, argv);
  const double speed = argc > 1 ? QByteArray(argv[1]).toDouble() : usualSpeed;
  if (speed <= 0) return std::fputs("The speed is a number above 0.\n", stderr), 1;
  DemoMarket market;
  QProcess program;
  market.startProgram(program, "program");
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
