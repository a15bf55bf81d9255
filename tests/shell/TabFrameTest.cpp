#include <QTest>

#include "controls/tab/CTabWnd.h"
#include "core/AppMessages.h"
#include "resources/Text.h"
#include "shell/views/TabFrame.h"
#include "support/ShellFixture.h"

namespace {

struct Page : TabPage {
  QList<bool> heard;
  void OnTabPageActive(bool shown) override { heard << shown; }
};

struct TabFrames : ShellFixture {
  static constexpr WindowKind kKind = WindowKind::OrderDetailView;
  TabFrames() {
    app.m_windows.provide(kKind, {}, [](platform::MdiArea& area, const WindowRow& row) {
      return new TabFrame(area, row,
                          {.title = Text::OrderDetailTitle,
                           .icon = look::Icon::Queued,
                           .pages = {tabOf<Page>(Text::GeneralTab), tabOf<Page>(Text::MovementTab)},
                           .closesOnEscape = true});
    });
  }
  TabFrame& frame() { return static_cast<TabFrame&>(*app.m_windows.openOrRaise(kKind)); }
  Page& page(int index) { return static_cast<Page&>(*frame().GetPages().at(index)); }
};

TEST_F(TabFrames, PagesHearWhenTheUserTurnsToThemAndTabsFollowTheLanguage) {
  EXPECT_TRUE(page(0).isShown());
  frame().tabs().SetActiveTab(1);
  EXPECT_EQ(page(0).heard, QList{false});
  EXPECT_EQ(page(1).heard, QList{true});
  EXPECT_EQ(frame().title(), "Order Detail");

  app.m_pLogonInfo->Language = 1;
  platform::send(frame().targetId(), WM_APP_LANGUAGE_CHANGED);
  const QString name = frame().findChild<CEnTabCtrl*>()->tabText(1);
  EXPECT_NE(name, "Movement");
  EXPECT_EQ(name, app.GetText(Text::MovementTab));
}

TEST_F(TabFrames, EscapeClosesItAndItComesBackWhereItStood) {
  frame().setPlace({20, 30, 500, 400});
  ASSERT_TRUE(QTest::qWaitForWindowActive(&app.mainFrame()));
  QTest::keyClick(app.mainFrame().windowHandle(), Qt::Key_Escape);
  ASSERT_TRUE(waitFor([&] { return !app.m_windows.find(kKind); }));

  const QString saved = app.m_mainStorage.accounts.GetSetting("HV_POS_OrdDetail")->SettingValue;
  EXPECT_TRUE(saved.startsWith("30,20,430,520,"));
  EXPECT_EQ(saved.split(',').size(), 8);
  EXPECT_EQ(frame().place(), QRect(20, 30, 500, 400));
}

}  // namespace
