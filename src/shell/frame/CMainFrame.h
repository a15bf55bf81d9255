// The main window: the desktop with all other windows, the menu, the status bar, and what they lead to. Each of its
// jobs has an object or a file of its own in this folder; this one owns them and is what the rest of the program calls.
#pragma once

#include <QMainWindow>
#include <QPointer>

#include <memory>
#include <optional>

#include "model/Zone.h"
#include "net/CApiProcessor.h"
#include "platform/Messages.h"
#include "platform/windows/KeyTaker.h"
#include "platform/windows/MdiFrame.h"
#include "platform/windows/StillPicture.h"
#include "shell/frame/StatusBar.h"
#include "shell/frame/TradingRights.h"
#include "shell/frame/WidgetLanguage.h"

class CloseSequence;
class CMdiBackground;
class FrameTimers;
class IdleTimer;
class MainMenu;
class RequestWatch;
class ScreenLock;

class CMainFrame : public QMainWindow, public CApiProcessor, public platform::MessageTarget, public platform::KeyTaker {
  Q_OBJECT

 public:
  CMainFrame();
  ~CMainFrame() override;

  CMdiBackground& desktop() { return *m_desktop; }

  // The zone on screen
  Zone GetZone() const { return m_zone; }
  void SwitchZone();
  bool CanSwitchZone() const { return m_rights.hk && m_rights.global; }
  // Sets what the user may trade, shows a zone in which they can, and builds its menu.
  void SetZoneAccess(bool hk, bool global, bool options);
  // Tells every window which zone is on screen: each shows or hides itself.
  void BroadcastZoneSwitch();

  // While the layout is locked, the user can't open, move, size or close windows.
  bool IsLayoutUnlocked() const { return m_bLayoutUnlocked; }
  void SetLayoutUnlocked(bool unlocked);
  void ToggleLayoutLock() { SetLayoutUnlocked(!m_bLayoutUnlocked); }
  // Puts the open windows and their places into the settings that the next flush sends.
  void SaveLayout();
  // Closes all windows without a question, before it returns.
  void CloseAllChildren();
  // What the windows have not finished, a sentence a line: see CProcessorView.
  QString unfinishedWork() const;

  // Menu and texts
  void BuildMenu();
  void RefreshLanguage();  // of this window and all others
  void RetextStatusBar();

  // Status bar
  StatusBar& statusPanes() { return *m_statusBar; }
  void UpdateConnectionPanes(int state);  // 1 connected, 2 ready, 3 down
  // Whether an alert of the zone has triggered that the user has not seen.
  void SetPriceAlerts(bool global, bool pending);
  // Called when an alert has just triggered: flashes the window, and shows the report to users who want that.
  void OnPriceAlertTriggeredHK() { onPriceAlertTriggered(Zone::HongKong); }
  void OnPriceAlertTriggeredGlobal() { onPriceAlertTriggered(Zone::Global); }
  // Shows alerts that triggered before the layout was open.
  void onLayoutOpened();
  // Shows the alert report of the zone on screen, or of the other one if only that has alerts.
  void ShowPriceAlerts();
  void SetServiceWaiting(bool waiting) { m_statusBar->setWaiting(StatusBar::Services, waiting); }

  // Work by the clock
  void ArmNoticeRequests();
  void stopTimers();

  RequestWatch& requestWatch() { return *m_requestWatch; }
  ScreenLock& screenLock() { return *m_screenLock; }

  // Closes the program, from anywhere. Asks whether to save the layout, unless the session was ended without the user's
  // wish, and ends the program when the server has the settings.
  void PostClose();

  void OnApiReply(const CApiReplyData& reply) override;

  // Messages to this window alone
  static constexpr int Close = 0x0010, IdleTimeOut = 61240, LanguageShown = 61241;

 protected:
  qintptr onMessage(platform::Message& message) override;
  void closeEvent(QCloseEvent* event) override;
  bool wantsKey(const QKeyEvent& key) const override;
  bool takeKey(const QKeyEvent& key) override;
  bool repeatsKey(const QKeyEvent& key) const override;

 private:
  void onPriceAlertTriggered(Zone zone);
  void showNewAlerts();
  bool takesHotkeys() const;

  CMdiBackground* m_desktop;
  std::optional<platform::StillPicture> m_still;  // of the desktop, while its texts change
  MainMenu* m_menu;
  StatusBar* m_statusBar;
  std::unique_ptr<RequestWatch> m_requestWatch;
  std::unique_ptr<FrameTimers> m_timers;
  std::unique_ptr<IdleTimer> m_idleTimer;
  std::unique_ptr<CloseSequence> m_closeSequence;
  std::unique_ptr<ScreenLock> m_screenLock;

  WidgetLanguage m_widgetLanguage;
  TradingRights m_rights;
  Zone m_zone = Zone::HongKong;
  QPointer<platform::MdiFrame> m_lastActive[2];  // of each zone, Hong Kong's first: activated on return
  bool m_bLayoutUnlocked = true;
  bool m_alertsPending[2] = {false, false};  // Hong Kong, global
  bool m_hasNewAlerts[2] = {false, false};   // no report has shown them yet
};
