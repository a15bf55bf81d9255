// What the logon dialogs share: server and language, the PIN, the wait while the application logs on, and what went
// wrong. A dialog adds the rows that tell who logs on, then calls `finish`.
#pragma once

#include <QComboBox>

#include "core/CLogonInfo.h"
#include "core/XmlNode.h"
#include "net/LinkFailure.h"
#include "session/form/FormEdit.h"
#include "session/form/SessionDialog.h"

class LogonBanner;
class TextLink;

class LogonDialogBase : public SessionDialog {
 public:
  // How the logon went. The dialog says so, and can be used again.
  void onLogonRefused(int code, const XmlNode& answer);
  void onLinkRefused(LinkFailure why);
  // While the user is asked for another server, it does not wait.
  void setConnecting(bool connecting) { form_.setConnecting(connecting); }

 protected:
  explicit LogonDialogBase(CLogonInfo& logon);
  void finish(int logonTextId);

  // One press is enough: while it connects, nothing is submitted.
  virtual void submit() = 0;
  void logOn(const char* logonType);
  // What the dialog has chosen for the whole program.
  void keepChoices();

  CLogonInfo& logon_;
  FormEdit* const pin_;
  QPushButton* logonButton_ = nullptr;

 private:
  LogonDialogBase(CLogonInfo& logon, LogonBanner* banner);
  void fillServers();
  void openConnectionSettings();
  QWidget* makeFooter();
  void sayWrongPin(bool wrong);

  LogonBanner* const banner_;
  QComboBox* const server_;
  QComboBox* const language_;
  QLabel* const wrongPin_;
  QLabel* const hotline_;
  bool isPinWrong_ = false;
};
