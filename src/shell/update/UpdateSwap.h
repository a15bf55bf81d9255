// The exchange of the program by a version that has been downloaded. The running program prepares it and starts the
// program anew with "-u"; that start makes the exchange.
#pragma once

#include <QString>

#include "platform/SafeFile.h"

namespace update {

// The folder for the packages of this process. Only this user can write there, and nothing is installed from elsewhere.
// The call deletes the packages of processes that have ended.
QString folder();

void prepareSwap(const QString& version, const QString& program);
// Takes the waiting version out of the settings, unless it waits for another program that still runs.
void forgetSwap();

// Whether this user may change what lies in the program's folder.
bool isFolderOpen(const QString& running);

struct Swap {
  QString version;  // empty: none was waiting, or none that is newer
  int problem = 0;  // the text that says why it was not installed

  bool isInstalled() const { return !version.isEmpty() && problem == 0; }
};

// Held while a version is installed: one program of this user at a time.
platform::FileLock swapLock();

// Puts the waiting version in the place of `running`, and its plug-in, if it has one, beside it. The old files stay as
// ".bak". With `anyVersion` it need not be newer. Unless it is genuine and starts on this computer, program and plug-in
// stay as they are.
Swap swapProgram(const QString& running, bool anyVersion);

}  // namespace update
