// The steps from the logon dialog to a session: connect, log on, change the PIN if it is due, log the accounts on (see
// AccountLogon), show the risk notice, and load the settings. After a lost link the same steps run without the dialogs.
#pragma once

#include "net/ApiClientEvent.h"
#include "net/CApiProcessor.h"
#include "platform/Clock.h"
#include "shell/app/MissingData.h"

class CHalvexClientApp;

class LogonChain : public CApiProcessor {
 public:
  explicit LogonChain(CHalvexClientApp& app) : app_(app), missing_(app) {}

  // Called when a dialog has filled in the logon record.
  void OnConnectRequest();
  void OnShowSSORegister();
  void RequestPasswordPolicy();
  void StopApiThread();
  // `wasLost`: there was a connection before.
  void OnConnectionLost(bool wasLost, LinkFailure why);

  // The server has refused the logon, or a step that belongs to it.
  void OnDisconnect(const QString& code, const XmlNode& answer);
  // Closes the program without a question: there will be no session, so there is no desktop to save.
  void giveUp();

  // Events of the link, except replies and pushes.
  void onLinkEvent(const ApiClientEvent& event);
  void OnApiReply(const CApiReplyData& reply) override;

  // Called when the accounts have logged on.
  void OnLogonAccepted();
  void RequestSettings();
  void onSettingsRefused(const CApiReplyData& reply);
  void OnSettingsLoaded();
  void onLoaded();
  void onAnswered(const QStringList& unanswered);
  // True between the logon and the opening of the user's desktop.
  bool isLoading() const;
  MissingData& missingData() { return missing_; }

  // Begins to wait for an answer. If the server sends nothing at all for 30 s, the link counts as lost.
  void expectAnswer();
  void answerCame() { patience_.stop(); }
  // Called for every answer: restarts the time of a running wait.
  void onAnyReply() {
    if (patience_.isActive()) expectAnswer();
  }

  // Closes the logon and registration dialogs, since the next window is on screen.
  void closeEntryDialogs();

 private:
  void OnConnected();
  void offerToReconnect(bool wasLost, LinkFailure why);
  void onAccepted(const VerifiedLogon& logon);
  void onPasswordPolicy(const CApiReplyData& reply);
  void load();
  bool asksToRetry(const QString& reason);
  void onCalendar(const CApiReplyData& reply);
  void openDesktop();
  void sayWhatIsAwaited();

  CHalvexClientApp& app_;
  MissingData missing_;
  platform::Timer patience_;
  platform::Timer slowness_;  // runs while the desktop is visible and still empty
  enum class Risks { NotShown, Shown, Accepted } risks_ = Risks::NotShown;  // once per run
  bool isEstablished_ = false;        // the main window has been shown, and stays when the link is lost
  bool areAccountsLoggedOn_ = false;  // on this connection
  bool hasSettings_ = false, hasData_ = false;  // of this load
  bool arePoolsReady_ = false;
};
