// Runs the session's dialogs for the application, and hands on what it tells the one that is open.
#pragma once

#include "shell/app/SessionControl.h"

class CEAccountDlg;
class CSSOForceChangePINDlg;
class CSSORegisterDlg;
class LogonDialogBase;

class SessionDialogs : public SessionControl {
 public:
  bool RunLogonDialog() override;
  void endLogonDialog() override;
  bool onLogonRefused(int code, const XmlNode& answer) override;
  bool onLinkRefused(LinkFailure why) override;

  bool registerComputer() override;
  void endRegistration() override;
  void onRegistrationLogon() override;
  bool onRegistrationLinkLost() override;

  bool changePin(const QString& passwordPolicy, bool isFirst) override;
  void endPinChange() override;

  bool chooseAccounts() override;
  void endAccountChoice() override;

  bool showRiskNotice() override;
  void showCalendarNotice(const CApiReplyData& reply) override;
  bool remindOfPinChange() override;
  bool runRiskQuiz(const QString& instrumentType) override;

  std::optional<QString> reconnect(bool linkWasLost, LinkFailure why) override;
  void lockScreen() override;
  Logout askToLogOut() override;

 private:
  // Those that the application ends; null while they are not open.
  LogonDialogBase* logon_ = nullptr;
  CSSORegisterDlg* registration_ = nullptr;
  CSSOForceChangePINDlg* pinChange_ = nullptr;
  CEAccountDlg* accounts_ = nullptr;
};
