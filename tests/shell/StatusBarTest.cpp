// What the main window does by the clock, and what its status bar tells of it.
#include <gmock/gmock.h>

#include <QLabel>
#include <QTest>

#include "core/AppMessages.h"
#include "shell/dialogs/CClockView.h"
#include "shell/frame/BarButton.h"
#include "shell/frame/StatusBar.h"
#include "tests/support/Elsewhere.h"
#include "tests/support/ShellFixture.h"

using namespace std::chrono_literals;
using testing::ElementsAre;

namespace {

// The clock comes first: the main window's timers follow it from the start.
struct Clock {
  platform::TestClock clock{QDateTime(QDate(2026, 12, 28), QTime(9, 5, 3))};
};

struct StatusPanes : Clock, ShellFixture {
  StatusPanes() {
    app.m_windows.provide<PlainView>(WindowKind::TriggerPriceView);
    app.m_windows.provide<PlainView>(WindowKind::AdditionalServicesView);
    app.mainFrame().SetZoneAccess(true, true, true);
  }
  BarButton& pane(const char* name) { return *app.mainFrame().findChild<BarButton*>(name); }
  void click(const char* name) {
    QTest::mouseClick(&pane(name), Qt::LeftButton);
    settle();
  }
};

}  // namespace

TEST_F(StatusPanes, TheServerHearsFromUsEvery45Seconds) {
  clock.advance(44s);
  EXPECT_TRUE(gate.requests.isEmpty());
  clock.advance(1s);
  EXPECT_EQ(gate.requests.size(), 1);
  clock.advance(90s);
  EXPECT_THAT(gate.namesSent(), ElementsAre("HEARTBEAT", "HEARTBEAT", "HEARTBEAT"));
}

TEST_F(StatusPanes, AskForWhatTheUserHasNotSeenOnceAfterALogon) {
  app.mainFrame().ArmNoticeRequests();
  clock.advance(10s);
  EXPECT_THAT(gate.namesSent(), ElementsAre("HOTPICKS_LISTBYVIEWED", "NOTICEDETAIL_LISTBYUNVIEWED",
                                            "ADVERTISEMENTDETAIL_LISTBYUNVIEWED"));
  EXPECT_EQ(gate.requests[1], R"(<NOTICEDETAIL_LISTBYUNVIEWED AccountID="U1" ClientID="U1" Important="" />)");
}

TEST_F(StatusPanes, TheProgramSaysThatItIsConnectingUntilTheSessionIsReadyOrLost) {
  const QWidget& words = *app.mainFrame().findChild<QLabel*>("connectingPane");
  for (const auto end : {StatusBar::Ready, StatusBar::Lost}) {
    for (const auto step : {StatusBar::Connecting, StatusBar::Connected, end}) {
      app.mainFrame().UpdateConnectionPanes(step);
      EXPECT_EQ(words.isVisibleTo(words.parentWidget()), step != end) << step;
    }
  }
}

TEST_F(StatusPanes, TheClockPaneOpensTheClockAndThenShowsTheDateAlone) {
  clock.advance(1s);
  EXPECT_EQ(pane("clockPane").text(), "28-Dec-2026   09:05:04");
  click("clockPane");
  CChildFrame* window = app.m_windows.find(WindowKind::ClockView);
  ASSERT_TRUE(window);
  EXPECT_EQ(window->place().size(), QSize(210, 90));
  EXPECT_FALSE(window->boxes().minimise || window->boxes().maximise);
  clock.advance(1s);
  EXPECT_EQ(pane("clockPane").text(), "28-Dec-2026");
  EXPECT_EQ(window->findChild<CClockView*>()->shownTime(), "09 : 05 : 05");
  window->closeFrame();
  clock.advance(1s);
  EXPECT_EQ(pane("clockPane").text(), "28-Dec-2026   09:05:06");
}

TEST_F(StatusPanes, WhoeverIsElsewhereAlsoSeesTheTimeThatListsAreIn) {
  clock.advance(1s);
  EXPECT_EQ(pane("clockPane").toolTip(), "");
  const Elsewhere newYork;
  clock.setWall(QDateTime(QDate(2026, 11, 1), QTime(20, 30)));  // the clocks there went back this morning
  clock.advance(1s);
  EXPECT_EQ(pane("clockPane").text(), "01-Nov-2026   20:30:01   02-Nov 09:30:01 HKT");
  EXPECT_EQ(pane("clockPane").toolTip(), "Times in orders, lists and histories are Hong Kong time.");
}

TEST_F(StatusPanes, AClickOnTheBellOpensTheReportOfTheZoneThatHasTheAlert) {
  app.mainFrame().SetPriceAlerts(false, true);
  EXPECT_EQ(pane("alertPane").ground(), look::kNotice);
  app.mainFrame().SwitchZone();
  click("alertPane");
  EXPECT_EQ(app.mainFrame().GetZone(), Zone::HongKong);
  EXPECT_TRUE(app.m_windows.find(WindowKind::TriggerPriceView));
  app.mainFrame().SetPriceAlerts(false, false);
  EXPECT_FALSE(pane("alertPane").ground().isValid());
}

TEST_F(StatusPanes, ARecommendationBlinksWhileItHoldsAndIsNew) {
  const auto waits = [&](const QByteArray& attributes) {
    app.m_mainStorage.system.HotPicks.clear();
    file("HOTPICKS_LISTBYVIEWED", "<ANSWERS><ROW HotPickID='1' " + attributes + "/></ANSWERS>");
    clock.advance(1s);
    return pane("hotPickPane").ground().isValid();
  };
  EXPECT_TRUE(waits("Status='1' EffectiveFrom='20261201000000'"));
  EXPECT_FALSE(waits("Status='1' EffectiveFrom='20261201000000' IsViewed='Y'"));
  EXPECT_FALSE(waits("Status='1' EffectiveFrom='20261229000000'"));
  EXPECT_FALSE(waits("Status='1' EffectiveFrom='20261201000000' EffectiveTo='20261227000000'"));
  EXPECT_FALSE(waits("Status='0' EffectiveFrom='20261201000000'"));
}

TEST_F(StatusPanes, OnlyAFreshAlertOfTheZoneOnScreenOpensTheReport) {
  app.m_mainStorage.accounts.SetSetting("HV_OPT_STATUSFLAG", "NY");
  app.m_mainStorage.options.LoadFromSettings();
  const auto opensReport = [&](const char* api, const QByteArray& alert) {
    app.mainFrame().CloseAllChildren();
    push(api, "<ANSWER AccountID='H1' Symbol='S' SeqNo='1' " + alert + "/>");
    return app.m_windows.find(WindowKind::TriggerPriceView) != nullptr;
  };
  EXPECT_TRUE(opensReport("PUSH_TRIGGER_PX_TRIGGERED", "Exchange='HKG' Status='1'"));
  EXPECT_FALSE(opensReport("PUSH_TRIGGER_PX_TRIGGERED", "Exchange='USEX' Status='1'"));
  EXPECT_FALSE(opensReport("PUSH_TRIGGER_PX_ACK", "Exchange='USEX' Status='2'"));
  EXPECT_TRUE(pane("alertPane").ground().isValid());

  const auto opensWithNewLink = [&](const QByteArray& others) {
    app.m_mainStorage.accounts.Clear();
    app.mainFrame().CloseAllChildren();
    file("ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID",
         "<ANSWERS><ROW AccountID='H1' Exchange='HKG' Symbol='S' SeqNo='1' Status='1'/>" + others + "</ANSWERS>");
    return app.m_windows.find(WindowKind::TriggerPriceView) != nullptr;
  };
  EXPECT_FALSE(opensWithNewLink({})) << "nothing new";
  EXPECT_TRUE(pane("alertPane").ground().isValid());
  EXPECT_TRUE(opensWithNewLink("<ROW AccountID='H1' Exchange='HKG' Symbol='S' SeqNo='2' Status='1'/>"));
}
