// What happens before there is a window.
#pragma once

#include <QString>

// For "-L": one file a day. What the program logs goes there from now on.
QString logFileName();

// For "CLEAN": the logon preferences, the servers and a waiting update.
void forgetSettings();
