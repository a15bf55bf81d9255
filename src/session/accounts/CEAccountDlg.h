// Which accounts to log on, when the client has several in a zone.
#pragma once

#include "session/accounts/AccountPairPanel.h"
#include "session/form/SessionDialog.h"

class CEAccountDlg : public SessionDialog {
 public:
  // The application ends it when the accounts have logged on.
  CEAccountDlg();

 private:
  void OnConfirm();

  AccountPairPanel* const accounts_;
};
