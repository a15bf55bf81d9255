// Tells screen readers of each price alert that goes off, wherever the keyboard is:
//
//   Price Alert Triggered 00700, Price,If Price >=,420.000
//
// Says so a second later: the report may open at the same time, and Orca drops notifications among so many events.
#pragma once

#include "net/CApiProcessor.h"
#include "platform/Clock.h"
#include "shell/app/Feature.h"

class SpokenAlerts : public Feature, private CApiProcessor {
 public:
  SpokenAlerts();

 private:
  void OnApiPush(const CApiReplyData& push) override;

  QStringList news_;
  platform::Timer pause_;
};
