// Runs the session's dialogs for the application, and tells the open one how the logon goes.
#pragma once

#include "shell/app/SessionControl.h"

class CEAccountDlg;
class CRiskDlg;
class CSSOForceChangePINDlg;
class CSSORegisterDlg;
class LogonDialogBase;
class LogonEntrance;

class SessionDialogs : public SessionControl {
 public:
  bool RunLogonDialog() override;
  void endLogonDialog() override;
  bool onLogonRefused(const LogonRefusal& refusal) override;
  bool onLinkRefused(LinkFailure why) override;

  bool registerComputer() override;
  void endRegistration() override;
  void onRegistrationLogon() override;
  bool onRegistrationLinkLost() override;

  bool changePin(const QString& passwordPolicy, bool isFirst) override;
  void endPinChange() override;

  bool chooseAccounts() override;
  void endAccountChoice() override;

  bool showRiskNotice(const std::function<void()>& whenAgreed) override;
  void endRiskNotice() override;
  void showCalendarNotice(const CApiReplyData& reply) override;
  bool remindOfPinChange() override;
  bool runRiskQuiz(const QString& instrumentType) override;

  std::optional<QString> reconnect(bool linkWasLost, LinkFailure why) override;
  void lockScreen() override;
  Logout askToLogOut() override;

 private:
  // The open dialog in which the user can try the logon again. Null when there is none.
  LogonEntrance* entrance();

  // Those that the application ends; null while they are not open.
  LogonDialogBase* m_pLogonDlg = nullptr;
  CSSORegisterDlg* m_pRegisterDlg = nullptr;
  CSSOForceChangePINDlg* m_pForcePINDlg = nullptr;
  CEAccountDlg* m_pEAccountDlg = nullptr;
  CRiskDlg* m_pRiskDlg = nullptr;
};
