// Writes what a pad does into the log, if logging is on: "Enter MaxSell m_Instance=2, Symobl=00005, Ratio=0.500000".
// The labels keep their spelling, since people search the logs for them.
#pragma once

#include <QString>

class CBaseLayout;

class PadTrace {
 public:
  // Writes "Enter" now, with `onEntry` after the values, and "Leave" at the end of the scope.
  PadTrace(const CBaseLayout& pad, const char* operation, QString values, const QString& onEntry = {});
  ~PadTrace();
  void stopEarly() { operation_ = nullptr; }  // no "Leave"

  static void note(const CBaseLayout& pad, const char* what, const QString& values = {});
  static QString symbol(const QString& code);
  static QString number(const char* label, double value);  // begins with a comma, to stand behind symbol()

 private:
  const CBaseLayout& pad_;
  const char* operation_;
  QString values_;
};
