// The logon by ID and PIN alone, for servers that register no computers.
#pragma once

#include "session/logon/LogonDialogBase.h"

class QCheckBox;

class CLogonDlg : public LogonDialogBase {
 public:
  explicit CLogonDlg(CLogonInfo& logon);

 protected:
  void Submit() override;

 private:
  FormEdit* const logonId_;
  QCheckBox* const keepLogonId_;
};
