// Reports the outcomes of payments in one window, the latest first. It is not modal: a modal one would take the keys of
// the next payment or order, which may be typed already.
#pragma once

#include <QStringList>

#include "look/Look.h"
#include "shell/app/Feature.h"

class CashReports : public Feature {
 public:
  void add(const QString& report, look::Icon icon);

 private:
  QStringList unread_;  // the reports that the window shows; out of date once it is closed
};
