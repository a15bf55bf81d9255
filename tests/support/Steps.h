// Runs a program and looks around at each of its system calls. What always holds then holds whenever the program is
// killed, or the power fails.
#pragma once

#include <QFile>
#include <QStringList>

#include <functional>

#include <sys/ptrace.h>
#include <sys/wait.h>
#include <unistd.h>

// How the program has ended, as waitpid tells it; -1 when the system doesn't let it be watched.
inline int watchSteps(const QString& program, const QStringList& arguments, const std::function<void()>& look) {
  QByteArrayList words{QFile::encodeName(program)};
  for (const QString& argument : arguments) words << argument.toLocal8Bit();
  std::vector<char*> line;
  for (QByteArray& word : words) line.push_back(word.data());
  line.push_back(nullptr);

  const pid_t child = fork();
  if (child == 0) {
    if (ptrace(PTRACE_TRACEME, 0, nullptr, nullptr) == 0) execv(line[0], line.data());
    _exit(127);
  }
  constexpr int systemCall = SIGTRAP | 0x80;
  int state = 0;
  if (waitpid(child, &state, 0) != child || !WIFSTOPPED(state)) return -1;
  ptrace(PTRACE_SETOPTIONS, child, nullptr, PTRACE_O_TRACESYSGOOD | PTRACE_O_EXITKILL);
  while (WIFSTOPPED(state)) {
    const int signal = WSTOPSIG(state);
    if (signal == systemCall) look();
    const long passedOn = signal == systemCall || signal == SIGTRAP ? 0 : signal;
    if (ptrace(PTRACE_SYSCALL, child, nullptr, passedOn) != 0 || waitpid(child, &state, 0) != child) return -1;
  }
  return state;
}
