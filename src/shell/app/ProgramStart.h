// What happens before there is a window, and after the last one.
#pragma once

#include <QStringList>

// For "-L": one file a day. What the program logs goes there from now on.
QString logFileName();
// Its first line: by it two runs can be told apart.
QString startLine();

// For "CLEAN": the logon preferences, the servers and a waiting update.
void forgetSettings();

// The last thing that a run does. Where the system allows it the new run takes this one's place, so that whoever has
// started the program goes on waiting for it. False, with the cause in the log, when it can't be started.
bool startAnew(const QString& program, const QStringList& arguments);
