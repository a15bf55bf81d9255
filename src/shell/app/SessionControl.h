// What the shell asks of the dialogs that lead into a session and guard it. The session library implements it.
//
// Each operation that shows a dialog returns when the dialog has ended, whether the user ended it or the program did
// by one of the operations beside it. False stands for the user's "no", after which the program closes.
#pragma once

#include <QString>

#include <functional>
#include <optional>

#include "net/LinkFailure.h"

struct CApiReplyData;
struct LogonRefusal;

class SessionControl {
 public:
  virtual ~SessionControl() = default;

  // The logon dialog. It fills the logon record and posts WM_APP_START_API or WM_APP_SSO_REGISTER to the application.
  // It is ended when the next thing that the user sees is there, so that there always is a window.
  virtual bool RunLogonDialog() = 0;
  virtual void endLogonDialog() = 0;
  // To whichever dialog waits for the logon: why the server has refused it, or why no connection was made to log on
  // over. The dialog says so, and can be used again. False when none waits.
  virtual bool onLogonRefused(const LogonRefusal& refusal) = 0;
  virtual bool onLinkRefused(LinkFailure why) = 0;

  // Registration of this computer. It ends like the logon, and the session goes on from there.
  virtual bool registerComputer() = 0;
  virtual void endRegistration() = 0;
  // Connected and logged on with the type "SR": the registration may send its requests.
  virtual void onRegistrationLogon() = 0;
  // True when a registration was waiting for the server and deals with the lost link itself.
  virtual bool onRegistrationLinkLost() = 0;

  // A PIN that must be changed before anything else
  virtual bool changePin(const QString& passwordPolicy, bool isFirst) = 0;
  virtual void endPinChange() = 0;

  // Which of several accounts: the dialog logs them on by `LogonEAccounts`.
  virtual bool chooseAccounts() = 0;
  virtual void endAccountChoice() = 0;

  // It stays when the client has agreed, while their settings are loaded.
  virtual bool showRiskNotice(const std::function<void()>& whenAgreed) = 0;
  virtual void endRiskNotice() = 0;
  // The trading days that the client has to know of.
  virtual void showCalendarNotice(const CApiReplyData& reply) = 0;
  // True when the user wants to change the PIN now.
  virtual bool remindOfPinChange() = 0;
  // The questions about the risks of a type of instrument. True when the client has passed.
  virtual bool runRiskQuiz(const QString& instrumentType) = 0;

  // The server to go on with, as "host:port"; nothing when the user closes the program.
  virtual std::optional<QString> reconnect(bool linkWasLost, LinkFailure why) = 0;
  // Returns when the PIN was right, or when the session has ended.
  virtual void lockScreen() = 0;

  enum class Logout { SaveLayout, KeepLayout, Cancel };
  virtual Logout askToLogOut() = 0;
};
