// Writes what a pad does into the log, while that is on: "Enter MaxSell m_Instance=2, Symobl=00005, Ratio=0.500000".
// Those who read these logs search for the labels as they stand.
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
  static QString number(const char* label, double value);  // to be put behind a symbol

 private:
  const CBaseLayout& pad_;
  const char* operation_;
  QString values_;
};
