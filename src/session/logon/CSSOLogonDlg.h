// The front door of the program: the users registered on this computer, and the PIN.
#pragma once

#include "core/SsoStore.h"
#include "session/logon/LogonDialogBase.h"

class QCheckBox;

class CSSOLogonDlg : public LogonDialogBase {
 public:
  explicit CSSOLogonDlg(CLogonInfo& logon);

 protected:
  void Submit() override;

 private:
  void LoadRegisteredUsers();
  void OnRegister();
  void OnRemoveRegistration();
  QString userKey() const { return users_->currentData().toString(); }

  SsoStore store_;
  QComboBox* const users_;
  QCheckBox* const keepLogonId_;
  TextLink* const removeUser_;
};
