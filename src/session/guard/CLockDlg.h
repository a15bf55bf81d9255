// Keeps the program locked until the user types the PIN again. After too many wrong ones the program closes.
#pragma once

#include "session/form/FormEdit.h"
#include "session/form/SessionDialog.h"

class CLogonInfo;

class CLockDlg : public SessionDialog {
 public:
  explicit CLockDlg(const CLogonInfo& logon);

 private:
  void OnUnlock();
  void refusePin();

  const CLogonInfo& logon_;
  FormEdit* const pin_;
  int failures_ = 0;
  bool isPinWrong_ = false;
};
