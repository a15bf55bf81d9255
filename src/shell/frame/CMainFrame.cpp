#include "shell/frame/CMainFrame.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDialog>

#include "controls/combo/ListSearch.h"
#include "controls/edit/EditForReaders.h"
#include "core/AppMessages.h"
#include "core/Version.h"
#include "model/options/CurrentOptions.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/KeyboardStays.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/app/LogonChain.h"
#include "shell/dialogs/CClockView.h"
#include "shell/frame/CloseSequence.h"
#include "shell/frame/FrameCommands.h"
#include "shell/frame/FrameReplies.h"
#include "shell/frame/FrameTimers.h"
#include "shell/frame/IdleTimer.h"
#include "shell/frame/LayoutCommands.h"
#include "shell/frame/MainMenu.h"
#include "shell/frame/ScreenLock.h"
#include "shell/frame/ServiceConsent.h"
#include "shell/frame/StatusActions.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CApiDialogView.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/InSight.h"
#include "shell/views/ProgramDialog.h"
#include "shell/windows/Broadcast.h"

namespace {

platform::Application* application() { return dynamic_cast<platform::Application*>(qApp); }

// The topmost open window of this zone alone: one that exists in both zones is not what the user switches for.
platform::MdiFrame* topmostOf(const platform::MdiArea& desktop, Zone zone) {
  for (platform::MdiFrame* frame : desktop.frames()) {
    const auto* window = qobject_cast<const CChildFrame*>(frame);
    const bool isThere = !frame->isHidden() && frame->state() != platform::MdiFrame::State::Minimised;
    if (isThere && window && window->row().isInZone(zone)) return frame;
  }
  return nullptr;
}

}  // namespace

CMainFrame::CMainFrame()
    : m_desktop(new CMdiBackground),
      m_menu(new MainMenu),
      m_statusBar(new StatusBar),
      m_requestWatch(std::make_unique<RequestWatch>()),
      m_timers(std::make_unique<FrameTimers>(*this)),
      m_idleTimer(std::make_unique<IdleTimer>(*this)),
      m_closeSequence(std::make_unique<CloseSequence>(*this)),
      m_screenLock(std::make_unique<ScreenLock>(*this)) {
  setWindowIcon(CHalvexClientApp::GetAppIcon());
  m_widgetLanguage.use(theApp().GetLanguage());  // the logon comes before any menu
  setCentralWidget(m_desktop);
  setMenuWidget(m_menu);
  setStatusBar(m_statusBar);
  connectStatusBar(*this);
  attachFrameCommands(*this);
  theApp().m_windows.provide<CClockView>(WindowKind::ClockView);
  if (auto* app = application()) app->setMainKeyTaker(this);
  ListSearch::serveAll(*this);
  describeEditsForReaders();
  resize(1280, 800);
}

CMainFrame::~CMainFrame() {
  if (auto* app = application()) app->setMainKeyTaker(nullptr);
  while (ProgramDialog::closeNote(*this)) continue;
  m_desktop->closeAll();
}

void CMainFrame::SwitchZone() {
  m_lastActive[m_zone.isGlobal()] = m_desktop->activeFrame();
  m_zone = m_zone.other();
  BroadcastZoneSwitch();
  theApp().layout().places().refitSoon();
  platform::MdiFrame* last = m_lastActive[m_zone.isGlobal()];
  if (!last || last->isHidden()) last = orderPadInSight(m_zone);
  if (!last) last = topmostOf(*m_desktop, m_zone);
  if (last) last->activate();
  BuildMenu();
  RetextStatusBar();
  theApp().RequestUSQuoteRenewal();
}

void CMainFrame::SetZoneAccess(bool hk, bool global, bool options) {
  m_rights = {hk, global, options};
  m_zone = hk || !global ? Zone::HongKong : Zone::Global;
  BuildMenu();
  RetextStatusBar();
}

void CMainFrame::BroadcastZoneSwitch() {
  broadcastToChildren(*m_desktop, WM_APP_ZONE_SWITCH);
  for (const QDialog* dialog : findChildren<QDialog*>())
    for (QWidget* part : dialog->findChildren<QWidget*>()) part->update();  // lists wear the zone's colours
}

void CMainFrame::SetLayoutUnlocked(bool unlocked) {
  m_bLayoutUnlocked = unlocked;
  broadcastToChildren(*m_desktop, WM_APP_LAYOUT_LOCK, unlocked);
  BuildMenu();
}

void CMainFrame::SaveLayout() { saveDesktop(*this); }

void CMainFrame::CloseAllChildren() { m_desktop->closeAll(); }

QString CMainFrame::unfinishedWork() const {
  QStringList sentences = m_requestWatch->doubts();
  for (const platform::MdiFrame* frame : m_desktop->frames())
    if (const auto* child = dynamic_cast<const CChildFrame*>(frame))
      for (const CProcessorView* page : child->GetPages()) sentences << page->unfinishedWork();
  sentences.removeAll(QString());
  sentences.removeDuplicates();
  return sentences.join(u'\n');
}

void CMainFrame::BuildMenu() {
  m_widgetLanguage.use(theApp().GetLanguage());
  m_menu->build(MenuFacts::read(m_rights));
}

void CMainFrame::RefreshLanguage() {
  RetextStatusBar();
  BuildMenu();
  m_still.emplace(*m_desktop);  // until the last window has its new texts
  broadcastToChildren(*m_desktop, WM_APP_LANGUAGE_CHANGED);
  for (const auto* dialog : findChildren<CApiDialogView*>())
    platform::post(dialog->targetId(), WM_APP_LANGUAGE_CHANGED);
  platform::post(targetId(), LanguageShown);
  theApp().layout().places().refitSoon();
}

void CMainFrame::RetextStatusBar() {
  // The account that orders go to; the two zones may have different ones.
  const CAccountType* account = m_zone.tradingAccount();
  const QString id = account ? account->AccountID : theApp().GetUserID();
  setWindowTitle(QStringLiteral("%1 [%2] - %3").arg(textOf(Text::ProductName), GetAppVersionText(), id));
  m_statusBar->retext();
  m_statusBar->setServer(theApp().m_pLogonInfo->LastLogonServer);
}

void CMainFrame::UpdateConnectionPanes(int state) {
  m_statusBar->setLink(StatusBar::Link(state), theApp().serverCertificate().has_value());
}

void CMainFrame::SetPriceAlerts(bool global, bool pending) {
  m_alertsPending[global] = pending;
  m_statusBar->setWaiting(StatusBar::Alerts, m_alertsPending[false] || m_alertsPending[true]);
}

void CMainFrame::onPriceAlertTriggered(Zone zone) {
  QApplication::alert(this);
  m_hasNewAlerts[zone.isGlobal()] = true;
  // During the logon, the report waits for the place that the layout has for it.
  if (zone == m_zone && !theApp().logon().isLoading()) showNewAlerts();
}

// Shows new alerts once: a report that the user has closed does not come back for them.
void CMainFrame::showNewAlerts() {
  const bool isNews = std::exchange(m_hasNewAlerts[m_zone.isGlobal()], false);
  if (!isNews || !m_alertsPending[m_zone.isGlobal()]) return;
  const platform::Turn byItself(platform::Turn::Others);  // even if the user has just connected again
  const platform::KeyboardStays stays;
  if (currentOptions().openAlertReport) ShowPriceAlerts();
}

void CMainFrame::onLayoutOpened() { showNewAlerts(); }

void CMainFrame::ShowPriceAlerts() {
  if (!m_alertsPending[m_zone.isGlobal()]) {
    if (!m_alertsPending[m_zone.isHongKong()]) return;
    SwitchZone();  // only the other zone has alerts
  }
  theApp().m_commands.run(opening(m_zone.pick(WindowKind::TriggerPriceView, WindowKind::TriggerPriceGlobalView)));
}

void CMainFrame::ArmNoticeRequests() { m_timers->ArmNoticeRequests(); }

void CMainFrame::stopTimers() { m_timers->stop(); }

void CMainFrame::PostClose() { platform::post(targetId(), Close); }

void CMainFrame::closeEvent(QCloseEvent* event) {
  event->ignore();
  if (QWidget* dialog = platform::frontDialog()) return void(dialog->close());  // Alt+F4 closes the dialog first
  PostClose();
}

void CMainFrame::OnApiReply(const CApiReplyData& reply) { onFrameReply(reply); }

qintptr CMainFrame::onMessage(platform::Message& message) {
  switch (message.id) {
    case WM_APP_API_DISCONNECTED:
      m_requestWatch->onLinkLost();
      break;
    case Close:
      m_closeSequence->OnClose();
      break;
    case IdleTimeOut:
      m_idleTimer->askWhetherToStay();
      break;
    case LanguageShown:
      m_still.reset();
      break;
    case WM_APP_SERVICE_REQUIRED:
      OnServiceRequired(message);
      break;
  }
  return 0;
}

// No hotkeys before the session, behind the locked screen, or while the program closes.
bool CMainFrame::takesHotkeys() const { return isVisible() && !theApp().m_bClosing; }
bool CMainFrame::wantsKey(const QKeyEvent& key) const { return takesHotkeys() && theApp().m_hotkeys.IsHotkey(key); }
// A held Ctrl+Tab goes on through the windows.
bool CMainFrame::repeatsKey(const QKeyEvent& key) const {
  return platform::keyCode(key) == platform::keys::Tab && !wantsKey(key);
}
bool CMainFrame::takeKey(const QKeyEvent& key) {
  if (!takesHotkeys()) return false;
  if (theApp().m_hotkeys.DispatchHotkey(key) || m_desktop->takeKey(key)) return true;
  return key.key() == Qt::Key_Escape && ProgramDialog::closeNote(*this);
}
