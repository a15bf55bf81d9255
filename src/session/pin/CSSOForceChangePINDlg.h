// A new PIN that the server demands before anything else; the user who logs on for the first time may choose a logon ID
// with it. The session ends with the change: the next logon proves the new PIN.
#pragma once

#include "session/form/FormEdit.h"
#include "session/form/SessionDialog.h"
#include "session/pin/PinRulesPanel.h"
#include "shell/views/ServerQuestion.h"

class CLogonInfo;

class CSSOForceChangePINDlg : public SessionDialog {
 public:
  CSSOForceChangePINDlg(CLogonInfo& logon, bool isFirstLogon);

  // `setting` as the server writes it: see PinPolicy.
  void SetPasswordPolicy(const QString& setting);
  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  bool eventFilter(QObject* button, QEvent* event) override;

 private:
  void CheckPolicy();
  bool checkLogonId();
  bool checkPin();
  void OnConfirm();
  void refuse(int textId, FormEdit* edit);
  void onChanged();

  CLogonInfo& logon_;
  const bool isFirstLogon_;
  const int titleId_;
  FormEdit* const logonId_;
  FormEdit* const newPin_;
  FormEdit* const confirmation_;
  PinRulesPanel* const rules_;
  QPushButton* confirm_ = nullptr;
  ServerQuestion question_;
};
