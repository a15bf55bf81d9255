#include "core/CrashReport.h"

#include <execinfo.h>
#include <fcntl.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <QDateTime>
#include <QFile>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstring>
#include <exception>

#include "core/Folders.h"
#include "core/VersionNumber.h"

// Everything that runs after a crash must do without the heap, locks and most of the libraries: it works on what
// `installCrashReports` has prepared, and with calls that signal handlers may make.
namespace {

constexpr int kSignals[] = {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT, SIGTRAP};
constexpr size_t kLongestPath = 1024;
constexpr char kProgram[] = "Halvext";

struct {
  char folders[4][kLongestPath] = {};
  int folderCount = 0;
  long secondsAhead = 0;  // how far local time is ahead of UTC
} prepared;

std::atomic<bool> dying = false;

class Text {
 public:
  Text& operator<<(const char* text) {
    while (*text) add(*text++);
    return *this;
  }
  Text& number(unsigned long value, int digits = 1, unsigned base = 10) {
    char reversed[24];
    int count = 0;
    for (; value || count < digits; value /= base) reversed[count++] = "0123456789abcdef"[value % base];
    while (count) add(reversed[--count]);
    return *this;
  }
  const char* data() const { return text_; }
  size_t size() const { return length_; }

 private:
  void add(char c) {
    if (length_ < sizeof text_ - 1) text_[length_++] = c;
  }

  char text_[kLongestPath + 128] = {};  // ends with a zero, however full
  size_t length_ = 0;
};

struct LocalTime {
  std::chrono::year_month_day day;
  unsigned long hour, minute, second;
};

LocalTime now() {
  const long seconds = time(nullptr) + prepared.secondsAhead;
  const auto inDay = static_cast<unsigned long>(seconds % 86400);
  return {std::chrono::sys_days(std::chrono::days(seconds / 86400)), inDay / 3600, inDay / 60 % 60, inDay % 60};
}

void put(Text& text, const LocalTime& time, const char* dateMark, const char* between, const char* timeMark) {
  text.number(static_cast<unsigned long>(int(time.day.year())), 4) << dateMark;
  text.number(unsigned(time.day.month()), 2) << dateMark;
  text.number(unsigned(time.day.day()), 2) << between;
  text.number(time.hour, 2) << timeMark;
  text.number(time.minute, 2) << timeMark;
  text.number(time.second, 2);
}

int openReport(const char* name, const LocalTime& time) {
  for (int i = 0; i < prepared.folderCount; ++i) {
    mkdir(prepared.folders[i], 0700);
    Text path;
    path << prepared.folders[i] << "/" << name << "_" << HALVEX_VERSION << "_";
    put(path, time, "", "", "");
    path << ".dmp";
    const int file = open(path.data(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0600);
    if (file >= 0) {
      fchmod(file, 0600);
      return file;
    }
  }
  return -1;
}

bool report(const char* name, const Text& reason) {
  const LocalTime time = now();
  const int file = openReport(name, time);
  if (file < 0) return false;
  Text head;
  head << "Halvex " << HALVEX_VERSION << ", ";
  put(head, time, "-", " ", ":");
  head << "\n" << reason.data() << "\n\n";
  void* calls[64];
  bool written = ::write(file, head.data(), head.size()) == ssize_t(head.size());
  backtrace_symbols_fd(calls, backtrace(calls, 64), file);
  return close(file) == 0 && written;
}

const char* nameOf(int signal) {
  switch (signal) {
    case SIGSEGV:
      return "SIGSEGV";
    case SIGBUS:
      return "SIGBUS";
    case SIGILL:
      return "SIGILL";
    case SIGFPE:
      return "SIGFPE";
    case SIGTRAP:  // how the web engine gives up
      return "SIGTRAP";
    default:
      return "SIGABRT";
  }
}

void onSignal(int signal, siginfo_t* info, void*) {
  // The first thread to die writes; others wait for the end.
  if (dying.exchange(true)) {
    while (signal != SIGABRT) pause();
  } else {
    // Listing the calls may wait for a lock that the crashed code holds: then the alarm ends the program.
    std::signal(SIGALRM, SIG_DFL);
    alarm(5);
    Text reason;
    reason << "Signal " << nameOf(signal);
    const bool hasAddress = signal != SIGABRT && signal != SIGTRAP;
    if (hasAddress) reason << " at 0x", reason.number(reinterpret_cast<unsigned long>(info->si_addr), 1, 16);
    report(kProgram, reason);
  }
  std::signal(signal, SIG_DFL);
  raise(signal);
}

void onTerminate() {
  Text reason;
  reason << "Exception that nobody caught";
  try {
    if (const auto exception = std::current_exception()) std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    reason << ": " << error.what();
  } catch (...) {
  }
  if (!dying.exchange(true)) report(kProgram, reason);
  std::abort();
}

}  // namespace

QStringList crashFolders() {
  return {GetExeFolder() + QStringLiteral("/MiniDump"), stateFolder() + QStringLiteral("/MiniDump")};
}

void installCrashReports(const QStringList& folders) {
  prepared.folderCount = 0;
  for (const QString& folder : folders) {
    const QByteArray path = QFile::encodeName(folder);
    if (prepared.folderCount < 4 && size_t(path.size()) < kLongestPath)
      std::strcpy(prepared.folders[prepared.folderCount++], path.constData());
  }
  prepared.secondsAhead = QDateTime::currentDateTime().offsetFromUtc();
  // The first call loads a library, which a dying program can't.
  void* calls[1];
  backtrace(calls, 1);
  const rlimit none = {0, 0};
  setrlimit(RLIMIT_CORE, &none);

  // A stack of its own, for when the crash is that the other one is full.
  static char stack[64 * 1024];
  const stack_t handlerStack = {.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
  sigaltstack(&handlerStack, nullptr);
  struct sigaction action = {};
  action.sa_sigaction = onSignal;
  action.sa_flags = SA_SIGINFO | SA_ONSTACK;
  for (const int signal : kSignals) sigaction(signal, &action, nullptr);
  std::set_terminate(onTerminate);
}

bool WriteMiniDump(const char* name, const char* reason) {
  Text text;
  return report(name, text << reason);
}
