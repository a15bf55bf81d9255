// A dialog that has asked the application to connect and log on, and waits for how it goes.
#pragma once

#include "net/LinkFailure.h"
#include "shell/app/LogonRefusal.h"

class LogonEntrance {
 public:
  // The dialog says what has gone wrong, and can be used again.
  virtual void OnLogonFailed(const LogonRefusal& refusal) = 0;
  virtual void onLinkRefused(LinkFailure why) = 0;
  // While the user is asked for another server, it does not wait.
  virtual void setConnecting(bool connecting) = 0;

 protected:
  ~LogonEntrance() = default;
};
