// The application object: everything that lives as long as the program, and the services that all windows use.
#pragma once

#include <memory>

#include "core/CLogonInfo.h"
#include "model/storages/CMainStorage.h"
#include "model/ModelHost.h"
#include "model/routing/ReplyRouter.h"
#include "platform/Messages.h"
#include "resources/CTranslateTable.h"
#include "shell/app/OrderActionRequests.h"
#include "shell/app/SessionControl.h"
#include "shell/app/SessionServices.h"
#include "shell/windows/CommandTable.h"
#include "shell/windows/WindowCatalogue.h"
#include "shell/windows/WindowPools.h"

class CMainFrame;

class CHalvexClientApp : public CApiProcessor,
                         public ModelHost,
                         public RequestGate,
                         public platform::MessageTarget,
                         public WindowPools,
                         public OrderActionRequests,
                         public SessionServices {
 public:
  CHalvexClientApp();
  ~CHalvexClientApp() override;

  // Texts, in the user's language. An unknown id gives "Unknown", an unknown error an empty text.
  const QString& GetText(int id) const override;
  const QString& GetErrorText(const QString& key) const;
  int GetLanguage() const override;

  // The session
  QString GetUserID() const override { return m_strUserID; }
  QString GetZone() const override;
  std::vector<const CEAccount*> GetEAccounts() const override;
  SessionControl& session() { return *m_session; }
  void setSession(std::unique_ptr<SessionControl> session) { m_session = std::move(session); }

  // Requests. Windows send theirs by CApiProcessor::SendRequest.
  bool isConnected() const override { return m_bConnected; }
  void postRequest(const QString& request, CApiProcessor* requester, qintptr callerTag, bool firstElementOnly) override;
  // From now on the processor hears pushes, too.
  void subscribe(const CApiProcessor& listener) { m_router.subscribe(listener); }

  CMainFrame& mainFrame() { return *m_pMainFrame; }

  CTranslateTable m_textTable;
  std::unique_ptr<CLogonInfo> m_pLogonInfo;
  CMainStorage m_mainStorage;
  ReplyRouter m_router{m_mainStorage, *this};
  WindowCatalogue m_windows;
  CommandTable m_commands;

  QString m_strUserID;            // empty before the accounts have logged on
  bool m_bConnected = false;      // the trading link is up
  bool m_bClosing = false;        // windows that close now neither save their places nor hand on what they were
  bool m_bReloadingLayout = false;
  bool m_bForcedOff = false;      // the session has ended without the user's wish: the way out asks nothing
  int m_nUserLevel = 0;           // 0 to 2

 protected:
  qintptr onMessage(platform::Message& message) override;

 private:
  std::unique_ptr<SessionControl> m_session;
  std::unique_ptr<CMainFrame> m_pMainFrame;
};

// The one there is. main() makes it; tests have a ShellFixture.
CHalvexClientApp& theApp();
