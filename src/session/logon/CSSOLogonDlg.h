// The logon of a user who is registered on this computer: by PIN.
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
