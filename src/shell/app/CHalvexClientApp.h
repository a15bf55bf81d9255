// The application object: everything that lives as long as the program, and the services that all windows use. Each job
// has an object or a file of its own in this folder; here they come together under one name, theApp().
#pragma once

#include <QIcon>
#include <QSslCertificate>

#include <memory>

#include "core/CLogonInfo.h"
#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/routing/ReplyRouter.h"
#include "model/storages/CMainStorage.h"
#include "platform/Messages.h"
#include "resources/CTranslateTable.h"
#include "shell/app/CommandLineSwitches.h"
#include "shell/app/Feature.h"
#include "shell/app/SessionControl.h"
#include "shell/app/WindowOpeners.h"
#include "shell/frame/Hotkeys.h"
#include "shell/windows/CommandTable.h"
#include "shell/windows/WindowCatalogue.h"
#include "shell/windows/WindowPools.h"

struct ApiClientEvent;
class AccountLogon;
class CLogFile;
class CMainFrame;
class LayoutKeeper;
class LogonChain;
class ServerLink;
class StartupChecks;
class UpdateFlow;

class CHalvexClientApp : public CApiProcessor,
                         public ModelHost,
                         public platform::MessageTarget,
                         public CommandLineSwitches,
                         public WindowPools,
                         public WindowOpeners {
 public:
  CHalvexClientApp();
  ~CHalvexClientApp() override;

  // Reads the switches. False: the program has changed its version and must be started anew.
  bool InitInstance(const QStringList& arguments);
  // Runs the logon dialog. False when the user has closed it.
  bool RunLogonDialog();
  // Closes the program, from anywhere: see CMainFrame::PostClose. After `RestartWith` it starts again, also with the
  // switches that the user has given it.
  void Close();
  void RestartWith(const QStringList& arguments);
  const std::optional<QStringList>& restartArguments() const { return m_restartArguments; }
  // Ends the links to all servers.
  void StopThreads();

  // Texts, in the user's language. An unknown id gives "Unknown", an unknown error an empty text.
  const QString& GetText(int id) const override;
  const QString& GetErrorText(const QString& key) const;
  int GetLanguage() const override;
  static QIcon GetAppIcon();

  // The session
  QString GetUserID() const override { return m_strUserID; }
  int GetUserLevel() const override { return m_nUserLevel; }
  Zone GetZone() const override;
  SessionControl& session() { return *m_session; }
  void setSession(std::unique_ptr<SessionControl> session);

  // Steps of the logon, for its dialogs: see LogonChain and AccountLogon.
  void RequestPasswordPolicy();
  void StopApiThread();
  void RequestEAccounts();
  void LogonEAccounts(const QString& hkId, const QString& hkType, const QString& globalId, const QString& globalType);
  void SwitchEAccounts(const QString& hkId, const QString& hkType, const QString& globalId, const QString& globalType);
  // `time` is the server's text. An empty one keeps the known time.
  void SetLastPinVerification(const QString& time);
  // The accounts that the server offers, and those that the session works with.
  const std::vector<CEAccount>& GetHKEAccountList() const;
  const std::vector<CEAccount>& GetGlobalEAccountList() const;
  const std::vector<CEAccount>& GetEAccountList() const;
  std::vector<const CEAccount*> GetEAccounts() const override;
  // Called before a change of accounts: closes all windows and forgets their data.
  void ResetSession();

  // Requests. Windows send theirs by CApiProcessor::SendRequest.
  // False while the trading link is down: nothing is sent then.
  bool isConnected() const { return gate() && gate()->isConnected(); }
  const std::optional<QSslCertificate>& serverCertificate() const;
  // Sends pushes to the processor, too, until it is gone.
  void RegisterProcessor(const CApiProcessor& listener) { m_router.RegisterProcessor(listener); }
  // Keeps a quiet link open.
  void Heartbeat();

  // Settings of the server; absent ones read as empty.
  QString GetGeneralSetting(const QString& name) const { return m_mainStorage.system.GetSystemSettingValue(name); }
  bool GetAccountNatureFlag() const;

  void GetDefaultLayout();
  void StartAutoUpdater(bool manual);
  void RequestUSQuoteRenewal();

  CMainFrame& mainFrame() { return *m_pMainFrame; }
  ServerLink& link() { return *m_link; }
  LogonChain& logon() { return *m_logon; }
  AccountLogon& accounts() { return *m_accounts; }
  LayoutKeeper& layout() { return *m_layout; }
  StartupChecks& startupChecks() { return *m_startupChecks; }

  void OnApiReply(const CApiReplyData& reply) override;

  CTranslateTable m_textTable;
  std::unique_ptr<CLogonInfo> m_pLogonInfo;
  CMainStorage m_mainStorage;
  ReplyRouter m_router{m_mainStorage, *this};
  WindowCatalogue m_windows;
  CommandTable m_commands;
  Hotkeys m_hotkeys;
  FeatureSet m_features;

  QString m_strUserID;  // empty before the accounts have logged on
  // The program is closing: a window that closes now does not save its place, and no other becomes the target instead.
  bool m_bClosing = false;
  bool m_bReloadingLayout = false;
  bool m_bForcedOff = false;  // the session has ended without the user's wish: the program closes without a question
  bool m_bClearSettingsOnLogon = false;
  int m_nUserLevel = 0;  // 0 to 2
  bool m_bOddLotAccount = false;
  bool USQuoteDelay = false;    // the server's last answer: the client sees US prices late
  bool USQuoteRenewal = false;  // and their real-time US quotes are about to end
  TimeValue m_tLastLogon = 0;   // the last time that the PIN was right

 protected:
  qintptr onMessage(platform::Message& message) override;

  // Events of the model
  void onSettingsLoaded() override;
  void onSettingsRefused(const CApiReplyData& reply) override;
  void onChangesRefused(const CApiReplyData& reply) override;
  void onLoaded() override;
  void onAnswered(const QStringList& unanswered) override;
  void onChanged(const ModelChanges& changes) override;
  void ForceLogoff(int textId) override;
  void onPriceAlerts(bool global, bool pending) override;
  void onPriceAlertTriggered(bool global) override;
  void onServiceOffered() override;
  void onUsQuoteRenewal(bool delayed, bool renewalDue) override;
  void onSound(const QString& source) override;
  void onAIOrderSound(int kind) override;

 private:
  // True when an update that was waiting has taken the program's place.
  bool ParseCommandLineSwitches(const QStringList& arguments);
  void OnApiClientEvent(ApiClientEvent& event);

  std::unique_ptr<CLogFile> m_pLogFile;
  std::unique_ptr<ServerLink> m_link;
  std::unique_ptr<LogonChain> m_logon;
  std::unique_ptr<AccountLogon> m_accounts;
  std::unique_ptr<LayoutKeeper> m_layout;
  std::unique_ptr<StartupChecks> m_startupChecks;
  std::unique_ptr<UpdateFlow> m_updates;
  std::unique_ptr<SessionControl> m_session;
  std::unique_ptr<CMainFrame> m_pMainFrame;
  std::optional<QStringList> m_restartArguments;
};

// The application. main() creates it; in tests, a ShellFixture does.
CHalvexClientApp& theApp();
