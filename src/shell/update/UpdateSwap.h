// The exchange of the program by a version that has been downloaded. The running program prepares it and starts the
// program anew with "-u"; that start makes the exchange.
#pragma once

#include <QString>

namespace update {

// Where packages are kept: nobody else can write there, and nothing is installed from elsewhere.
QString folder();

void prepareSwap(const QString& version, const QString& program);
// What was waiting has been dealt with.
void forgetSwap();

// Puts the waiting version in the place of `running`, and its plug-in, if it has one, beside it. The old files stay as
// ".bak". False when none waits, when it is not newer (unless `anyVersion`) or not genuine, or when it can't be done;
// program and plug-in are then as they were.
bool swapProgram(const QString& running, bool anyVersion);

}  // namespace update
