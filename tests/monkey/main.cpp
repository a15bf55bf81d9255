// Drives the whole program with random input against a practice market that misbehaves.   monkey SECONDS [SEED]
//
// It ends with a fault when a sanitizer reports, when the windows hang, and when money moves that nobody asked for.
// The seed repeats the user's choices, but not the moments at which answers come.
#include <QApplication>
#include <QDialog>
#include <QDir>
#include <QTimer>

#include <atomic>
#include <csignal>
#include <set>
#include <thread>

#include "core/Deployment.h"
#include "features/Features.h"
#include "monkey/Mischief.h"
#include "monkey/MoneyAudit.h"
#include "monkey/Monkey.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyboardPlace.h"
#include "practice/MarketThread.h"
#include "practice/setup/ReadyUser.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/views/CChildFrame.h"
#include "support/BrowserWatch.h"

using namespace std::chrono_literals;

namespace {

constexpr auto kLongestStandstill = 60s, kLongestSession = 30s, kLongestRest = 5s, kLongestSettling = 15s;
constexpr auto kRestAfterMischief = 300ms;
constexpr int kGesturesBetweenMischief = 60;

constexpr struct Client {
  const char *clientCode, *pin, *account;
} kUsers[] = {{"C880101", "888888", "880101 M"}, {"C880101", "888888", "880101 M"},  {"C880109", "999999", "880109 M"},
              {"C880102", "222222", "880102 M"}, {"C880107", "777777", "880107 MG"}, {"C880109", "999999", "880109 M"},
              {"C880106", "666666", "880106 U"}};

// Ends the program where its windows' thread stands, so that the sanitizer tells where that is.
class Watchdog {
 public:
  Watchdog() : thread_([this, watched = pthread_self()](const std::stop_token& stop) { watch(watched, stop); }) {}
  void feed() { isFed_ = true; }

 private:
  void watch(pthread_t watched, const std::stop_token& stop) {
    for (auto hunger = 0ms; !stop.stop_requested(); std::this_thread::sleep_for(100ms)) {
      hunger = isFed_.exchange(false) ? 0ms : hunger + 100ms;
      if (hunger < kLongestStandstill) continue;
      std::fputs("The windows hang\n", stderr);
      pthread_kill(watched, SIGABRT);
      return;
    }
  }

  std::atomic<bool> isFed_ = true;
  std::jthread thread_;
};

class Reach : public QObject {
 public:
  Reach() { qApp->installEventFilter(this); }

  int sessions = 0, gestures = 0, compared = 0;
  QMap<QString, int> requests, mischief;

  void print() const {
    QStringList money, done;
    for (const auto& [name, count] : requests.asKeyValueRange())
      if (MoneyAudit::movesMoney(name)) money << QStringLiteral("%1 %2").arg(count).arg(name);
    for (const auto& [name, count] : mischief.asKeyValueRange()) done << QStringLiteral("%1 %2").arg(count).arg(name);
    std::printf(
        "%d gestures in %d sessions reached %zu of %zu kinds of window, %zu kinds of dialog and %d kinds of request\n",
        gestures, sessions, windows_.size(), WindowCatalogue::rows().size(), dialogs_.size(), int(requests.size()));
    std::printf("At the end of %d of them the client's orders were compared with the market's\n", compared);
    std::printf("The user sent: %s\nThe market did: %s\n", qPrintable(money.join(u", ")), qPrintable(done.join(u", ")));
  }

 protected:
  bool eventFilter(QObject* object, QEvent* event) override {
    if (event->type() != QEvent::Show) return false;
    if (const auto* frame = qobject_cast<CChildFrame*>(object)) windows_.insert(frame->row().kind);
    if (qobject_cast<QDialog*>(object)) dialogs_.insert(typeid(*object).name());
    return false;
  }

 private:
  std::set<WindowKind> windows_;
  std::set<std::string> dialogs_;
};

struct Run {
  Dice dice;
  QDeadlineTimer end;
  MarketThread market;
  QTemporaryDir home;
  Reach reach;
  Watchdog watchdog;
};

// One start of the program, to its end or to the end of its time.
class Session {
 public:
  Session(Run& run, const Client& user) : run_(run), user_(user), monkey_(run.dice, hand_, run.home.path()) {
    registerFeatures(app_);
    monkey_.pin = QLatin1String(user.pin);
    hand_.onInput = [this](bool isPress) { audit_.noteInput(isPress); };
  }

  void play() {
    QTimer::singleShot(0, &context_, [this] {
      if (!app_.RunLogonDialog()) QCoreApplication::exit();
    });
    tickSoon();
    QCoreApplication::exec();
    app_.m_bClosing = app_.m_bForcedOff = true;
    app_.StopThreads();
  }

 private:
  void tickSoon() {
    QTimer::singleShot(1, &context_, [this] { tick(); });
  }

  // The next tick is ordered first: this one may stay in a dialog.
  void tick() {
    tickSoon();
    run_.watchdog.feed();
    if (hand_.isBusy()) return hand_.move();
    if (run_.end.hasExpired() || end_.hasExpired()) return settle();
    if (monkey_.getsIn() || rests()) return;
    ++run_.reach.gestures;
    monkey_.decide();
    if (app_.layout().isOpen() && run_.dice.below(kGesturesBetweenMischief) == 0) hand_.then([this] { interrupt(); });
  }

  // At the end nothing moves any more, and the client has every order that the market has, as it is there.
  void settle() {
    if (!std::exchange(isSettling_, true)) {
      settling_.setRemainingTime(kLongestSettling);
      run_.market.run([](PracticeMarket& m) {
        m.faults = {};
        m.prices.freeze(true);
      });
    }
    if (app_.m_bForcedOff) return QCoreApplication::exit();   // the old day's orders stay under the notice
    if (!settling_.hasExpired() && monkey_.getsIn()) return;  // a lost link is made anew first
    // What the server has refused to list is missing, and the status bar says so.
    const bool isLoaded = app_.isConnected() && app_.m_mainStorage.AllLoaded &&
                          app_.mainFrame().findChild<QWidget*>("missingDataPane")->isHidden();
    const QStringList wrong = isLoaded ? wrongOrders() : QStringList();
    if (!settling_.hasExpired() && (!isLoaded || !wrong.isEmpty())) return;  // it may still be under way
    if (!wrong.isEmpty()) qFatal("The client has other orders than the market:\n%s", qPrintable(wrong.join(u'\n')));
    run_.reach.compared += isLoaded;
    QCoreApplication::exit();
  }

  // Of the accounts that this session has logged on to, by number and type: the user may leave some of theirs out.
  QStringList wrongOrders() {
    const COrderStorage& held = app_.m_mainStorage.orders;
    return run_.market.run([&](PracticeMarket& m) {
      std::map<QString, QString> shown, expected;
      for (const char* zone : {"ZoneA", "ZoneB"})
        for (const COrders* order : held.GetZoneOrders(QLatin1String(zone)))
          shown[order->OrderNo] += orderText(order->Status, order->CumQty, order->OrderQty, order->Price);
      for (const Order& order : m.orders.all())
        if (!order.isPast && app_.isChosen(order.account->id, order.account->type))
          expected[order.number] =
              orderText(int(order.status) + order.pending, order.filled, order.quantity, toDouble(order.price));
      QStringList wrong;
      for (const auto& orders : {shown, expected})
        for (const auto& [number, text] : orders)
          if (shown[number] != expected[number])
            wrong << QStringLiteral("%1: shown [%2], market [%3]").arg(number, shown[number], expected[number]);
      wrong.removeDuplicates();
      return wrong;
    });
  }
  static QString orderText(int status, double filled, double quantity, double price) {
    return QStringLiteral("%1 %2/%3 at %4").arg(status).arg(filled).arg(quantity).arg(price);
  }

  // Half of the mischief falls into the middle of the user's work. For the other half the user keeps still, before and
  // after, so that whatever is sent then is the program's own idea.
  void interrupt() {
    if (run_.dice.chance(50)) return misbehave();
    audit_.beginRest();
    state_ = State::ComingToRest;
    rest_.setRemainingTime(kLongestRest);
  }
  void misbehave() { ++run_.reach.mischief[makeMischief(run_.dice, run_.market, QLatin1String(user_.account))]; }

  bool rests() {
    if (state_ == State::ComingToRest && (audit_.hasRested() || rest_.hasExpired())) {
      misbehave();
      state_ = State::Resting;
      rest_.setRemainingTime(kRestAfterMischief);
    }
    const bool isLoading = !app_.isConnected() || !app_.m_mainStorage.AllLoaded;
    if (state_ == State::Resting && isLoading && !platform::frontDialog())
      rest_.setRemainingTime(kRestAfterMischief);
    if (state_ == State::Resting && rest_.hasExpired()) state_ = State::Working;
    return state_ != State::Working;
  }

  Run& run_;
  const Client& user_;
  CHalvexClientApp app_;
  MoneyAudit audit_{run_.reach.requests};
  Hand hand_;
  Monkey monkey_;
  QDeadlineTimer end_{kLongestSession}, rest_, settling_;
  bool isSettling_ = false;
  enum class State { Working, ComingToRest, Resting } state_ = State::Working;
  QObject context_;
};

}  // namespace

int main(int argc, char** argv) {
  platform::Application application(argc, argv);
  const QStringList arguments = application.arguments();
  const int seconds = arguments.value(1).toInt();
  if (seconds <= 0) {
    qCritical("usage: monkey SECONDS [SEED]");
    return 2;
  }
  const quint32 seed = arguments.size() > 2 ? arguments[2].toUInt() : QRandomGenerator::system()->bounded(1'000'000);
  std::printf("Seed %u\n", seed);
  std::fflush(stdout);
  application.setQuitOnLastWindowClosed(false);
  look::dress();

  Run run{Dice(seed), QDeadlineTimer(std::chrono::seconds(seconds))};
  const BrowserWatch browser;
  qputenv("HALVEX_PLUGINS", (application.applicationDirPath() + "/../src").toUtf8());
  qputenv("PATH", run.home.path().toUtf8());  // no player, no sound
  qputenv("XDG_STATE_HOME", run.home.path().toUtf8());
  QDir::setCurrent(run.home.path());  // where an export lands that keeps the name it is offered
  Deployment::use(Deployment::load(run.market.deploymentFile()));
  while (!run.end.hasExpired()) {
    const Client user = run.dice.oneOf(kUsers);
    qputenv("HALVEX_SETTINGS", run.home.filePath(QStringLiteral("%1.json").arg(++run.reach.sessions)).toUtf8());
    run.market.run([&](PracticeMarket& m) {
      m.faults = {};
      m.prices.freeze(false);
      const QString account = QString::fromLatin1(user.account).section(u' ', 0, 0);
      m.settings.of(account)[QStringLiteral("HV_OPT_CONFIRM_FLAG")] =
          QLatin1String(run.dice.chance(50) ? "YYY" : "NNN");
      const User* client = m.users.findByClientCode(QLatin1String(user.clientCode));  // they may change their login ID
      if (!registerThisComputer(m, client->logonId)) qFatal("%s can't be registered", user.clientCode);
    });
    Session(run, user).play();
  }
  run.reach.print();
  if (run.reach.requests.value(QStringLiteral("ACCOUNTSETTINGS_LISTSEARCH")) == 0) qFatal("No session has begun");
}
