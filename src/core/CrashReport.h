// When the program dies, a text says where: the signal or the exception, the version and the calls that led there.
// Memory is never written, neither here nor by the system, since the PIN's digest and keys are in it.
#pragma once

#include <QStringList>

// "MiniDump" beside the program, else in the user's own folder.
QStringList crashFolders();

// From now on each deadly signal and each exception that nobody caught leaves a report in the first of these folders
// that can be written. Call it once, on the main thread, when the application object stands.
void installCrashReports(const QStringList& folders = crashFolders());

// The same report for an exception that ends a part of the program only: "NAME_2.0.0.69_20240302090503.dmp". False
// when none could be written.
bool WriteMiniDump(const char* name, const char* reason);
