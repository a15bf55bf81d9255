// What has become of payments. It stands beside the work: a box in front of that would take the next payment or order,
// which may be typed already. All that are still unread stand in one window, the latest first.
#pragma once

#include <QStringList>

#include "look/Look.h"
#include "shell/app/Feature.h"

class CashReports : public Feature {
 public:
  void add(const QString& report, look::Icon icon);

 private:
  QStringList unread_;  // or read since: the window tells
};
