// From the saved list of windows to the desktop, and back.
#include "shell/app/LayoutKeeper.h"
#include "shell/app/SessionStart.h"
#include "support/ShellFixture.h"

namespace {

struct LayoutOpening : ShellFixture {
  CMainFrame& frame = app.mainFrame();

  LayoutOpening() {
    SetUpWindowPools(app, true);
    settle();
    for (const WindowRow& row : WindowCatalogue::rows()) app.m_windows.provide<CProcessorView>(row.kind);
  }

  // "M" trades in Hong Kong, "G" elsewhere.
  void haveAccounts(const QByteArray& types) {
    app.m_mainStorage.Clear();
    file("EXCHANGE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='USEX' Zone='ZoneB'/></ANSWERS>");
    file("EXCHANGEACCOUNTTYPE_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' AccountType='M'/><ROW Exchange='USEX' AccountType='G'/></ANSWERS>");
    QByteArray rows;
    for (const char type : types)
      rows += "<ROW AccountID='U1' AccountType='" + QByteArray(1, type) +
              "' AccountTypeStatus='1' Restriction='NNNNNNNNNNYY'/>";
    file("ACCOUNTTYPE_LIST_TUPLE", "<ANSWERS>" + rows + "</ANSWERS>");
  }
  void reopen(const char* saved = nullptr) {
    app.m_bReloadingLayout = true;
    frame.CloseAllChildren();
    if (saved) app.m_mainStorage.accounts.SetSetting("HV_W_Wnd", saved);
    app.layout().OnOpenLayout(true);
    settle();
  }
  // Topmost first; hidden ones in brackets.
  QString windows() const {
    QStringList keys;
    for (const platform::MdiFrame* child : frame.desktop().frames()) {
      const QString key = QLatin1String(static_cast<const CChildFrame*>(child)->row().windowKey);
      keys << (child->isHidden() ? '(' + key + ')' : key);
    }
    return keys.join(' ');
  }
};

}  // namespace

TEST_F(LayoutOpening, ANewcomerGetsEightWindows) {
  haveAccounts("M");
  reopen();
  EXPECT_EQ(frame.desktop().frames().size(), 8u);
  EXPECT_EQ(frame.desktop().activeFrame()->place(), QRect(1, 0, 519, 435));
  EXPECT_TRUE(frame.IsLayoutUnlocked());
  EXPECT_FALSE(gate.namesSent().contains("ACCOUNTSETTINGS_UPDATE"));
}

TEST_F(LayoutOpening, OpensWhatTheUsersAccountsAllow) {
  const struct {
    const char *accounts, *saved, *windows;
  } cases[] = {
      {"M", "HV_W_InstBal,,HV_W_Unknown,HV_W_OrdBkGlobal,HV_W_OrdBkHK;Y", "InstBal OrdBkHK"},
      {"MG", "HV_W_InstBal,HV_W_OrdBkGlobal;Y", "InstBal (OrdBkGlobal)"},
      {"G", "HV_W_InstBal,HV_W_Services,HV_W_OrdBkGlobal;Y", "OrdBkGlobal"},
      {"", "HV_W_OrdBkHK,HV_W_Clock;Y", "Clock"},
      {"M", "HV_W_CshBal,HV_W_OddLotEnquiry,HV_W_Notice,HV_W_OrdGreyBuy;Y", ""},
      {"M", "HV_W_OrdBkHK,HV_W_OrdBkHK,HV_W_OrdBkHK;Y", "OrdBkHK OrdBkHK"},
      {"M", "", ""},
  };
  for (const auto& c : cases) {
    haveAccounts(c.accounts);
    reopen(c.saved);
    EXPECT_EQ(windows(), c.windows) << c.saved;
  }
}

TEST_F(LayoutOpening, ALayoutThatWasLockedComesBackLocked) {
  haveAccounts("M");
  reopen("HV_W_OrdBkHK,HV_W_InstBal;N");
  EXPECT_FALSE(frame.RunCommand(32771));
  EXPECT_EQ(windows(), "OrdBkHK InstBal");
  for (const platform::MdiFrame* child : frame.desktop().frames()) EXPECT_TRUE(child->isLocked());
}

TEST_F(LayoutOpening, WindowsOfANewerVersionStayInTheList) {
  haveAccounts("M");
  reopen("HV_W_New1,HV_W_InstBal,HV_W_New2;Y");
  frame.SaveLayout();
  EXPECT_EQ(app.m_mainStorage.accounts.GetSetting("HV_W_Wnd")->SettingValue, "HV_W_InstBal,HV_W_New1,HV_W_New2;Y");
}

TEST_F(LayoutOpening, TheSecondOfTwoWindowsKeepsItsPlaceWhenTheFirstIsGone) {
  haveAccounts("M");
  reopen(";Y");
  CChildFrame* first = app.OpenWindow(WindowKind::OrderBookHKG);
  const QRect place(400, 300, 500, 250);
  app.OpenWindow(WindowKind::OrderBookHKG)->setPlace(place);
  first->closeFrame();
  frame.SaveLayout();
  reopen();
  ASSERT_EQ(windows(), "OrdBkHK");
  EXPECT_EQ(frame.desktop().frames().front()->place(), place);
}
