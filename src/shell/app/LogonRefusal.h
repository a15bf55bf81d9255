// Why the server has refused a step of the logon, as the user is told.
#pragma once

#include <QString>

class XmlNode;

struct LogonRefusal {
  // `code` is the server's own; the error table has a text for most. The answer may be null.
  static LogonRefusal read(const QString& code, const XmlNode& answer);

  enum Kind { Explained, WrongPin, Unexplained };
  Kind kind;
  QString sentence;  // never empty
};
