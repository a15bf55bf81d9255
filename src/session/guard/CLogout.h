// Asks, when the user leaves, whether the layout of the windows is to be kept.
#pragma once

#include "session/form/SessionDialog.h"
#include "shell/app/SessionControl.h"

class CLogout : public SessionDialog {
 public:
  CLogout();

  // Cancel, unless one of the two other buttons was pressed.
  SessionControl::Logout choice() const { return choice_; }

 private:
  SessionControl::Logout choice_ = SessionControl::Logout::Cancel;
};
