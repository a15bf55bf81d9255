#include "shell/app/SystemEnd.h"

#include <QDebug>

#include "shell/app/CHalvexClientApp.h"

#ifdef Q_OS_UNIX
#include <fcntl.h>
#include <unistd.h>

#include <csignal>

namespace {

int wishes[2] = {-1, -1};  // a pipe: a signal handler may do almost nothing else

void onSignal(int signal) {
  const char number = char(signal);
  if (write(wishes[1], &number, 1) != 1) _exit(1);
}

void answerSignals(void (*answer)(int)) {
  struct sigaction action = {};
  action.sa_handler = answer;
  action.sa_flags = int(SA_RESTART | SA_RESETHAND);
  for (const int signal : {SIGTERM, SIGHUP}) sigaction(signal, &action, nullptr);
}

}  // namespace

SystemEnd::SystemEnd(CHalvexClientApp& app) {
  if (pipe2(wishes, O_CLOEXEC | O_NONBLOCK) != 0) return;
  wish_ = std::make_unique<QSocketNotifier>(wishes[0], QSocketNotifier::Read);
  QObject::connect(wish_.get(), &QSocketNotifier::activated, [this, &app] {
    wish_->setEnabled(false);
    qInfo("The system ends the program");
    app.m_bForcedOff = true;
    app.Close();
  });
  answerSignals(onSignal);
}

SystemEnd::~SystemEnd() { answerSignals(SIG_DFL); }
#else
SystemEnd::SystemEnd(CHalvexClientApp&) {}
SystemEnd::~SystemEnd() = default;
#endif
