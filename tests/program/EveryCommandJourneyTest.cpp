// Every command of the real menu, chosen with the mouse. While its window or dialog is open, the link is lost and made
// anew: menu and records are then not those that it was opened with.
#include <QMenuBar>

#include "platform/windows/KeyboardPlace.h"
#include "program/Journey.h"
#include "resources/Text.h"
#include "session/guard/CLockDlg.h"
#include "session/guard/CReConnectDlg.h"
#include "shell/views/CMdiBackground.h"
#include "support/BrowserWatch.h"

using namespace Qt::StringLiterals;

namespace {

void gatherCommands(const QWidget& menu, std::vector<Command>& commands) {
  for (const QAction* entry : menu.actions())
    if (entry->menu())
      gatherCommands(*entry->menu(), commands);
    else if (!entry->isSeparator())
      commands.push_back(Command(entry->data().toInt()));
}

struct MenuOfCommands {
  const char* name;
  int title;
  Zone zone = Zone::HongKong;

  friend void PrintTo(const MenuOfCommands& menu, std::ostream* out) { *out << menu.name; }
};

class EveryCommandJourney : public JourneyFixture, public testing::WithParamInterface<MenuOfCommands> {
 protected:
  void loseLinkAndReconnect(Program& program) {
    const int loads = timesAsked("NEW_VERSION_GET_INFO");
    cutLinks();
    program.press(*program.await<CReConnectDlg>(), Text::ReConnect);
    ASSERT_TRUE(isAsked("NEW_VERSION_GET_INFO", loads));
    ASSERT_TRUE(Script::waits([&] { return program.app().m_mainStorage.AllLoaded; }));
  }

  static void leaveDialogs(Program& program) {
    if (auto* lock = program.find<CLockDlg>()) {
      program.type(*lock, Text::UnlockPassword, u"999999"_s);
      program.press(*lock, Text::Unlock);
    }
    EXPECT_TRUE(Script::waits([] {
      auto* dialog = qobject_cast<QDialog*>(platform::frontDialog());
      if (dialog) Script::act(dialog, [dialog] { dialog->reject(); });
      return !dialog;
    }));
  }
};

TEST_P(EveryCommandJourney, OutlivesALostLink) {
  registerFor(u"SKILLED"_s);
  const BrowserWatch browser;
  Program program;
  program.run([&] {
    program.logOn(u"999999"_s);
    program.acceptRisks();
    CMainFrame& frame = program.app().mainFrame();
    if (frame.GetZone() != GetParam().zone) frame.SwitchZone();
    std::vector<Command> commands;
    for (const QAction* menu : frame.findChild<QMenuBar*>()->actions())
      if (menu->text().remove(u'&') == program.text(GetParam().title)) gatherCommands(*menu->menu(), commands);
    ASSERT_FALSE(commands.empty());

    program.alerts.answers = false;
    for (const Command command : commands) {
      const CommandRow& row = CommandTable::row(command);
      SCOPED_TRACE(textOf(row.textId).toStdString());
      leaveDialogs(program);
      if (!row.worksIn(frame.GetZone())) frame.SwitchZone();
      program.app().m_pLogonInfo->Language = 0;
      Script::act(&frame, [&] { frame.CloseAllChildren(); });
      ASSERT_TRUE(program.app().m_commands.isEnabled(command));

      program.click(command);
      if (opensWindow(command)) {
        EXPECT_TRUE(
            Script::waits([&] { return !frame.desktop().frames().empty() || platform::frontDialog(); }));
      }
      loseLinkAndReconnect(program);
      if (command == Command::ToggleLayoutLock) frame.SetLayoutUnlocked(true);
    }
    leaveDialogs(program);
    program.awaitDesktop();
  });
}

const MenuOfCommands kMenus[] = {{"File", Text::FileMenu},
                                 {"HongKong", Text::HkExchangeMenu},
                                 {"Global", Text::GlobalExchangeMenu, Zone::Global},
                                 {"Others", Text::OthersMenu},
                                 {"Window", Text::WindowMenu},
                                 {"Help", Text::HelpMenu}};
INSTANTIATE_TEST_SUITE_P(Menus, EveryCommandJourney, testing::ValuesIn(kMenus), testing::PrintToStringParamName());

}  // namespace
