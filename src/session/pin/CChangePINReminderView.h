// Advises the user to change the PIN from time to time. "Later" accepts the dialog; every other way out rejects it, and
// opens the window in which the PIN is changed.
#pragma once

#include "session/form/SessionDialog.h"

class CLogonInfo;

class CChangePINReminderView : public SessionDialog {
 public:
  explicit CChangePINReminderView(const CLogonInfo& logon);
};
