#include "shell/frame/CMainFrame.h"

#include "core/AppMessages.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/Broadcast.h"

CMainFrame::CMainFrame() : m_desktop(new CMdiBackground) { setCentralWidget(m_desktop); }

CMainFrame::~CMainFrame() { m_desktop->closeAll(); }

void CMainFrame::SetZone(const QString& zone) {
  if (zone == m_strZone) return;
  m_strZone = zone;
  broadcastToChildren(*m_desktop, WM_APP_ZONE_SWITCH);
}

void CMainFrame::SetLayoutUnlocked(bool unlocked) {
  m_bLayoutUnlocked = unlocked;
  broadcastToChildren(*m_desktop, WM_APP_LAYOUT_LOCK, unlocked);
}

qintptr CMainFrame::onMessage(platform::Message&) { return 0; }
