// The dialogs that lead into a session and guard it, as the shell sees them. The session library implements this.
//
// A function that shows a dialog returns when the user has ended the dialog, or when the `end…` function below it was
// called. False is the user's "no", after which the program closes.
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
  // It is closed only when the next window or dialog is on screen, so that there always is one.
  virtual bool RunLogonDialog() = 0;
  virtual void endLogonDialog() = 0;
  // Tells the dialog that waits for the logon why the server has refused it, or why there is no connection. The dialog
  // shows the reason, and can be used again. False when no dialog waits.
  virtual bool onLogonRefused(const LogonRefusal& refusal) = 0;
  virtual bool onLinkRefused(LinkFailure why) = 0;

  // Registration of this computer. It ends like the logon, and the session goes on from there.
  virtual bool registerComputer() = 0;
  virtual void endRegistration() = 0;
  // Called when the registration has logged on, with the type "SR": it may send its requests.
  virtual void onRegistrationLogon() = 0;
  // True when a registration was waiting for the server and deals with the lost link itself.
  virtual bool onRegistrationLinkLost() = 0;

  // A PIN that must be changed before anything else
  virtual bool changePin(const QString& passwordPolicy, bool isFirst) = 0;
  virtual void endPinChange() = 0;

  // Lets the user choose accounts: the dialog logs them on by `LogonEAccounts`.
  virtual bool chooseAccounts() = 0;
  virtual void endAccountChoice() = 0;

  // The risk notice. When the user has agreed, it stays while their settings are loaded.
  virtual bool showRiskNotice(const std::function<void()>& whenAgreed) = 0;
  virtual void endRiskNotice() = 0;
  // Shows the trading days that the user has to know of.
  virtual void showCalendarNotice(const CApiReplyData& reply) = 0;
  // Reminds the user to change an old PIN. True when they want to do so now.
  virtual bool remindOfPinChange() = 0;
  // The questions about the risks of a type of instrument. True when the user has passed.
  virtual bool runRiskQuiz(const QString& instrumentType) = 0;

  // The reconnect dialog. Returns the server to connect to, as "host:port"; empty when the user closes the program.
  virtual std::optional<QString> reconnect(bool linkWasLost, LinkFailure why) = 0;
  // Returns when the PIN was entered correctly, or when the session has ended.
  virtual void lockScreen() = 0;

  enum class Logout { SaveLayout, KeepLayout, Cancel };
  virtual Logout askToLogOut() = 0;
};
