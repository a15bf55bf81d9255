// Saving, loading and locking the desktop from the menu.
#include <QPushButton>

#include "core/AppMessages.h"
#include "tests/support/Dialogs.h"
#include "tests/support/ShellFixture.h"

namespace {

struct LayoutCommands : ShellFixture {
  CMainFrame& frame = app.mainFrame();

  LayoutCommands() {
    app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceView);
    app.m_windows.provide<PlainView>(WindowKind::OrderBookHKG);
    app.m_windows.provide<PlainView>(WindowKind::AccountInfoView);
  }
  QString setting(const char* name) const {
    const CAccountSettings* found = app.m_mainStorage.accounts.GetSetting(QLatin1String(name));
    return found ? found->SettingValue : QString();
  }
  void confirm(Command command) {
    inNextDialog([](QWidget& question) { question.findChild<QPushButton*>()->click(); });
    app.m_commands.run(command);
  }
};

}  // namespace

TEST_F(LayoutCommands, TheDesktopIsKeptTopmostWindowFirst) {
  for (const int instance : {0, 1}) {
    CHalvexClientDoc document;
    document.instance = instance;
    app.m_windows.open(WindowKind::OrderBookHKG, document)->setPlace({10 * instance, 20, 300, 200});
  }
  app.m_windows.openOrRaise(WindowKind::AccountInfoView);  // is not opened again by itself
  app.m_windows.openOrRaise(WindowKind::InstrumentBalanceView);
  frame.ToggleLayoutLock();
  frame.SaveLayout();
  EXPECT_EQ(setting("HV_W_Wnd"), "HV_W_InstBal,HV_W_OrdBkHK,HV_W_OrdBkHK;N");
  EXPECT_EQ(setting("HV_POS_OrdBkHK_1"), "20,10,220,310;0");
  EXPECT_FALSE(setting("HV_POS_AccInfo").isEmpty());

  frame.desktop().closeAll();
  frame.SaveLayout();
  EXPECT_EQ(setting("HV_W_Wnd"), ";N");
}

TEST_F(LayoutCommands, AMaximisedWindowKeepsThePlaceItReturnsTo) {
  frame.setGeometry(50, 60, 1000, 700);
  frame.showMaximized();
  settle();
  frame.SaveLayout();
  EXPECT_EQ(setting("HV_POS_MnFrm"), "60,50,760,1050;3");
}

TEST_F(LayoutCommands, NothingIsLoadedWhileTheLayoutIsLocked) {
  frame.ToggleLayoutLock();
  EXPECT_FALSE(app.m_commands.run(Command::LoadLayout));  // a question would hang here
  EXPECT_FALSE(app.m_commands.run(Command::LoadDefaultLayout));
  EXPECT_TRUE(app.m_commands.run(Command::ToggleLayoutLock));
  EXPECT_TRUE(frame.IsLayoutUnlocked());
}
