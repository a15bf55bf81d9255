#include "program/Journey.h"

#include "core/Deployment.h"
#include "practice/setup/ReadyUser.h"
#include "practice/trading/TradingSession.h"

using namespace Qt::StringLiterals;

namespace {

QMutex logLock;  // any thread may log
QStringList logLines;

}  // namespace

JourneyFixture::JourneyFixture() {
  qputenv("HALVEX_SETTINGS", home_.filePath("settings.json").toUtf8());
  qputenv("XDG_STATE_HOME", home_.filePath("state").toUtf8());
  Deployment::use(Deployment::load(market.deploymentFile()));
  look::dress();
  logLines.clear();
  qInstallMessageHandler([](QtMsgType type, const QMessageLogContext&, const QString& line) {
    if (line.startsWith(u"This plugin does not support")) return;            // the screen that is none
    if (type == QtFatalMsg) std::fprintf(stderr, "%s\n", qPrintable(line));  // the last word of this process
    const QMutexLocker lock(&logLock);
    logLines << line;
  });
}

JourneyFixture::~JourneyFixture() {
  qInstallMessageHandler(nullptr);
  if (HasFailure())
    for (const QString& line : logged()) std::fprintf(stderr, "%s\n", qPrintable(line));
  Deployment::use({});
  qunsetenv("HALVEX_SETTINGS");
  qunsetenv("XDG_STATE_HOME");
}

void JourneyFixture::registerFor(const QString& logonId) {
  ASSERT_TRUE(market.run([&](PracticeMarket& m) { return registerThisComputer(m, logonId); }));
}

platform::TestClock& JourneyFixture::stopTime() {
  clock_.emplace();
  market.restart();  // on that clock's day, or the session would begin with a day end
  return *clock_;
}

QStringList JourneyFixture::logged() {
  const QMutexLocker lock(&logLock);
  return logLines;
}

void JourneyFixture::refuseNext(const char* request, const QString& description) {
  const QString error =
      XmlElement("ERROR").attr("API", request).attr("ErrNo", 59999).attr("ErrDesc", description).text();
  market.run(
      [&](PracticeMarket& m) { m.faults.answers.push_back({.request = QLatin1String(request), .instead = error}); });
}

void JourneyFixture::ignoreNext(const char* request) {
  market.run(
      [&](PracticeMarket& m) { m.faults.answers.push_back({.request = QLatin1String(request), .isDropped = true}); });
}

void JourneyFixture::cutLinks() {
  market.run([](PracticeMarket& m) {
    for (TradingSession* session : m.trading.sessions()) session->cut();
  });
}

QStringList JourneyFixture::received(const char* request) {
  return market.run([=](PracticeMarket& m) {
    QStringList texts;
    for (const TrafficLog::Entry& entry : m.traffic.entries())
      if (entry.kind == TrafficLog::Entry::Received && entry.name == QLatin1String(request)) texts << entry.text;
    return texts;
  });
}

int JourneyFixture::timesAsked(const char* request) {
  return market.run([&](PracticeMarket& m) {
    return int(std::ranges::count(m.traffic.entries(), QString::fromLatin1(request), &TrafficLog::Entry::name));
  });
}

// The market answers in the order in which it is asked. So all has been handled once two requests in a row, with no
// other between them, are answered.
void JourneyFixture::awaitAnswers() {
  struct Last : CApiProcessor {
    bool isAnswered = false;
    void OnApiReply(const CApiReplyData&) override { isAnswered = true; }
  };
  const QString last = u"ANYTHING_ELSE"_s;
  const auto isAllAnswered = [&] {
    return market.run([&](PracticeMarket& m) {
      int inARow = 0;
      for (const TrafficLog::Entry& entry : m.traffic.entries())
        if (entry.kind == TrafficLog::Entry::Received) inARow = entry.name == last ? inARow + 1 : 0;
      return inARow > 1;
    });
  };
  do {
    Last processor;
    Script::act(qApp, [&] { processor.SendRequest(u"<%1 />"_s.arg(last)); });
    if (!Script::waits([&] { return processor.isAnswered; })) throw Script::Stop{"The market no longer answers"};
  } while (!isAllAnswered());
}

bool JourneyFixture::isAsked(const char* request, int before) {
  return Script::waits([&] { return timesAsked(request) > before; });
}
