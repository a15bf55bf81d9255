#include "shell/windows/CommandTable.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

bool CommandTable::isPossible(int command) const {
  const CommandRow* row = this->row(command);
  if (row && row->window != WindowKind::Count) return theApp().m_windows.isProvided(row->window);
  return handlers_.contains(command);
}

bool CommandTable::isEnabled(int command) const {
  const CommandRow* row = this->row(command);
  if (!isPossible(command)) return false;
  if (!row) return true;
  const CMainFrame& frame = theApp().mainFrame();
  return (row->underLock.isOffered || frame.IsLayoutUnlocked()) && row->worksIn(frame.GetZone());
}

bool CommandTable::run(int command) {
  const CommandRow* row = this->row(command);
  if (!isPossible(command) || (row && !row->underLock.runs && !theApp().mainFrame().IsLayoutUnlocked())) return false;
  if (const auto found = handlers_.find(command); found != handlers_.end()) {
    const Handler handler = found->second;  // which may attach others
    handler();
  } else {
    theApp().OpenWindow(row->window);
  }
  return true;
}
