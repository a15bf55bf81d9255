// Where the program finds its own files, and where it may leave some.
#pragma once

#include <QString>

// The folder of the running program. Empty in a process without an application object.
QString GetExeFolder();
// True when the program's file was replaced while the program runs, by an update or a new installation.
bool isProgramReplaced();

// The user's own folder for logs and crash reports; made when it is missing.
QString stateFolder();
