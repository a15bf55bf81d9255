#include "shell/windows/CommandTable.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"

bool CommandTable::isEnabled(int command) const {
  const CommandRow* row = this->row(command);
  const CMainFrame& frame = theApp().mainFrame();
  return row && (row->underLock.isOffered || frame.IsLayoutUnlocked()) && row->worksIn(frame.GetZone());
}

bool CommandTable::run(int command) {
  const CommandRow* row = this->row(command);
  if (!row || (!row->underLock.runs && !theApp().mainFrame().IsLayoutUnlocked())) return false;
  if (isAttached(command)) {
    const Handler handler = handlers_.at(command);  // which may attach others
    handler();
    return true;
  }
  if (row->window == WindowKind::Count) return false;
  theApp().OpenWindow(row->window);
  return true;
}
