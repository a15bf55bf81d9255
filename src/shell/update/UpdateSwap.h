// The exchange of the program by a version that has been downloaded. The running program prepares it and starts the
// program anew with "-u"; that start makes the exchange.
#pragma once

#include <QString>

#include "platform/SafeFile.h"

namespace update {

// Where this process keeps its packages: nobody else can write there, and nothing is installed from elsewhere. What
// processes that have ended left behind goes.
QString folder();

void prepareSwap(const QString& version, const QString& program);
// What was waiting has been dealt with.
void forgetSwap();

// Whether this user may change what lies in the program's folder.
bool isFolderOpen(const QString& running);

struct Swap {
  QString version;  // empty: none was waiting, or none that is newer
  int problem = 0;  // the text that says why it was not installed

  bool isInstalled() const { return !version.isEmpty() && problem == 0; }
};

// One program of this user at a time.
platform::FileLock swapLock();

// Puts the waiting version in the place of `running`, and its plug-in, if it has one, beside it. The old files stay as
// ".bak". With `anyVersion` it need not be newer. Unless it is genuine and starts on this computer, program and plug-in
// stay as they are.
Swap swapProgram(const QString& running, bool anyVersion);

}  // namespace update
