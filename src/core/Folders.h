// Where the program finds its own files, and where it may leave some.
#pragma once

#include <QString>

// Of the running program. Empty in a process without an application object.
QString GetExeFolder();
// Another file has its name by now: the program was updated, or installed anew.
bool isProgramReplaced();

// The user's own folder for logs and crash reports; made when it is missing.
QString stateFolder();
