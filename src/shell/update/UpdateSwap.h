// The exchange of the program by a version that has been downloaded. The running program prepares it and starts the
// program anew with "-u"; that start makes the exchange.
#pragma once

#include <QString>

namespace update {

// Where packages are kept: nobody else can write there, and nothing is installed from elsewhere.
QString folder();
// The signature lies beside the program that it belongs to.
inline QString signatureOf(const QString& program) { return program + QStringLiteral(".sig"); }
// Deletes both.
void discard(const QString& program);

void prepareSwap(const QString& version, const QString& program);
// What was waiting has been dealt with.
void forgetSwap();

// Puts the waiting version in the place of `running`, whose old state stays beside it as ".bak". False when none
// waits, when it is not newer (unless `anyVersion`) or not genuine, or when it can't be done; `running` is then as it
// was.
bool swapProgram(const QString& running, bool anyVersion);

}  // namespace update
