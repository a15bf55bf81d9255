// Advises the user to change the PIN from time to time. "Later" accepts it; every other way out opens the window
// for it.
#pragma once

#include "session/form/SessionDialog.h"

class CLogonInfo;

class CChangePINReminderView : public SessionDialog {
 public:
  explicit CChangePINReminderView(const CLogonInfo& logon);
};
