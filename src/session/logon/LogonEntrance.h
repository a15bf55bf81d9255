// A dialog that has asked the application to connect and log on, and is told of the outcome.
#pragma once

#include "net/LinkFailure.h"
#include "shell/app/LogonRefusal.h"

class LogonEntrance {
 public:
  // The dialog says what has gone wrong, and can be used again.
  virtual void OnLogonFailed(const LogonRefusal& refusal) = 0;
  virtual void onLinkRefused(LinkFailure why) = 0;
  // True while the application connects, false while the user is asked for another server.
  virtual void setConnecting(bool connecting) = 0;

 protected:
  ~LogonEntrance() = default;
};
