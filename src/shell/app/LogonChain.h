// The way from the logon dialog to a session: connect, log on, change the PIN where it is due, log the accounts on (see
// AccountLogon), show the risk notice, and load the settings. After a lost link the same way leads back, without the
// dialogs.
#pragma once

#include "net/ApiClientEvent.h"
#include "net/CApiProcessor.h"
#include "platform/Clock.h"
#include "shell/app/MissingData.h"

class CHalvexClientApp;

class LogonChain : public CApiProcessor {
 public:
  explicit LogonChain(CHalvexClientApp& app) : app_(app), missing_(app) {}

  // The dialogs have filled the logon record.
  void OnConnectRequest();
  void OnShowSSORegister();
  void RequestPasswordPolicy();
  void StopApiThread();
  // `wasLost`: it stood before.
  void OnConnectionLost(bool wasLost, LinkFailure why);

  // The server has refused the logon, or a step that belongs to it.
  void OnDisconnect(const QString& code, const XmlNode& answer);
  // There will be no session. The program ends, and asks nothing: there is no desktop to save or to go back to.
  void giveUp();

  // What the link says, replies and pushes excepted.
  void onLinkEvent(const ApiClientEvent& event);
  void OnApiReply(const CApiReplyData& reply) override;

  // The accounts have logged on.
  void OnLogonAccepted();
  void RequestSettings();
  void onSettingsRefused(const CApiReplyData& reply);
  void OnSettingsLoaded();
  void onLoaded();
  void onAnswered(const QStringList& unanswered);
  // Between the logon and the desktop of the user.
  bool isLoading() const;
  MissingData& missingData() { return missing_; }

  // The server owes an answer; when it says nothing at all for too long, the link counts as lost.
  void expectAnswer();
  void answerCame() { patience_.stop(); }
  // Of every answer, this one or another.
  void onSignOfLife() {
    if (patience_.isActive()) expectAnswer();
  }

  // What the user sees next is there: the logon dialog or the registration has done its work.
  void endEntrance();

 private:
  void OnConnected();
  void offerToReconnect(bool wasLost, LinkFailure why);
  void onAccepted(const VerifiedLogon& logon);
  void onPasswordPolicy(const CApiReplyData& reply);
  void load();
  bool triesAgain(const QString& reason);
  void onCalendar(const CApiReplyData& reply);
  void openDesktop();
  void sayWhatIsAwaited();

  CHalvexClientApp& app_;
  MissingData missing_;
  platform::Timer patience_;
  platform::Timer slowness_;  // runs while the user looks at a desktop without windows
  enum class Risks { NotShown, Shown, Accepted } risks_ = Risks::NotShown;  // once in a run
  bool isEstablished_ = false;        // the main window has been shown, and stays whatever happens to the link
  bool areAccountsLoggedOn_ = false;  // on this connection
  bool hasSettings_ = false, hasData_ = false;  // of this load
  bool arePoolsReady_ = false;
};
