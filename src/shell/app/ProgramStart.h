// What happens before there is a window, and after the last one.
#pragma once

#include <QStringList>

// The log file for "-L", one a day. The log is written there from now on.
QString logFileName();
// The first line of a log, by which two runs can be told apart.
QString startLine();

// For "CLEAN": deletes the logon preferences, the servers and a waiting update.
void forgetSettings();

// Starts the program again, as the last step of a run. Where the system allows it, the new run replaces this process,
// so that its parent goes on waiting for it. False, with the cause in the log, when it can't be started.
bool startAnew(const QString& program, const QStringList& arguments);
