#include "shell/windows/CommandTable.h"

#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/windows/Command.h"

bool CommandTable::isEnabled(Command command) const {
  const CommandRow& row = this->row(command);
  const CMainFrame& frame = theApp().mainFrame();
  return (row.underLock.isOffered || frame.IsLayoutUnlocked()) && row.worksIn(frame.GetZone());
}

bool CommandTable::run(Command command) {
  if (!row(command).underLock.runs && !theApp().mainFrame().IsLayoutUnlocked()) return false;
  if (isAttached(command)) {
    const Handler handler = handlers_.at(command);  // a copy: it may attach others
    handler();
    return true;
  }
  if (!opensWindow(command)) return false;
  theApp().OpenWindow(WindowKind(int(command)));
  return true;
}
