// Which logon IDs can be asked for, and what the server says of those that it refuses.
#pragma once

#include <QString>

// ASCII alone, without blanks and without what has a meaning in messages: " < > ' & / and \.
bool isLogonIdAllowed(const QString& logonId);

// The text that explains the server's error code; 0 when the code says nothing of the ID.
int logonIdRefusal(const QString& errorCode);
