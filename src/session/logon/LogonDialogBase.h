// What the logon dialogs share: server and language, the PIN, the wait while the application logs on, and what went
// wrong. A dialog adds the rows that tell who logs on, then calls `finish`.
#pragma once

#include <QComboBox>

#include "core/CLogonInfo.h"
#include "core/Deployment.h"
#include "session/form/FormEdit.h"
#include "session/form/SessionDialog.h"
#include "session/logon/LogonEntrance.h"

class LogonBanner;
class TextLink;

class LogonDialogBase : public SessionDialog, public LogonEntrance {
 public:
  void OnLogonFailed(const LogonRefusal& refusal) override;
  void onLinkRefused(LinkFailure why) override;
  void setConnecting(bool connecting) override { form_.setConnecting(connecting); }

 protected:
  // The width of what stands to the right of the user and of the PIN.
  static constexpr int kAsideWidth = 130;

  explicit LogonDialogBase(CLogonInfo& logon);
  void finish(int logonTextId);

  // Begins the logon. Does nothing while the application connects.
  virtual void Submit() = 0;
  void logOn(const char* logonType);
  // Keeps the chosen server and language, posts `message` to the application, and waits for the outcome. In the
  // demonstration edition the user agrees to its terms first, or the dialog ends.
  void begin(const char* logonType, int message);
  void sayWrongPin(bool wrong);

  // False when the deployment file can't be used: it names the servers.
  static bool canLogOn() { return !Deployment::current().fault; }

  CLogonInfo& logon_;
  FormEdit* const pin_;
  QPushButton* logonButton_ = nullptr;

 private:
  void refusePin();
  LogonDialogBase(CLogonInfo& logon, LogonBanner* banner);
  void fillServers();
  void sayWhatIsDamaged();
  void ApplyLanguage(int language);
  void OnConnectionSettings();
  void OnForgotPassword();
  void OnUserGuide();
  QWidget* makeFooter();

  LogonBanner* const banner_;
  QComboBox* const server_;
  QComboBox* const language_;
  ErrorLine* const wrongPin_;
  QLabel* const hotline_;
  bool isPinWrong_ = false;
};
