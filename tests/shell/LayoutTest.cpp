#include "support/ShellFixture.h"

namespace {

class PlainView : public CProcessorView {
 public:
  QStringList seen;
  void OnInitialUpdate() override { AttachProcessor(true); }
  void ApplyZoom() override { seen << QStringLiteral("zoom %1").arg(zoomType()); }
  void OnApiReply(const CApiReplyData& reply) override { seen << reply.API; }
  void OnApiPush(const CApiReplyData& push) override { seen << push.API; }
  void OnLanguageChanged() override { seen << QStringLiteral("language"); }
  QSize sizeHint() const override { return {200, 100}; }
};

class LayoutTest : public ShellFixture {
 protected:
  LayoutTest() {
    app.m_windows.provide<PlainView>(WindowKind::ClockView);
    app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceView);
  }
  QString setting(const char* name) const {
    const CAccountSettings* found = app.m_mainStorage.accounts.GetSetting(name);
    return found ? found->SettingValue : QString();
  }
};

TEST_F(LayoutTest, AWindowComesBackWhereItStood) {
  app.m_mainStorage.accounts.SetSetting("HV_POS_Clock", "120,300,560,900;1");
  auto* view = open<PlainView>(WindowKind::ClockView);
  EXPECT_EQ(view->GetParentFrame()->place(), QRect(300, 120, 600, 440));
  EXPECT_EQ(view->zoomType(), 1);
  view->GetParentFrame()->setPlace({10, 20, 300, 200});
  view->GetParentFrame()->closeFrame();
  EXPECT_EQ(setting("HV_POS_Clock"), "20,10,220,310;1");
}

TEST_F(LayoutTest, RepliesAndPushesReachAWindowUntilItHasClosed) {
  auto* view = open<PlainView>(WindowKind::ClockView);
  view->SendRequest("<SOMETHING />");
  answerAll();
  push("PUSH_OTHER", "<PUSH/>");
  EXPECT_TRUE(view->seen.contains("SOMETHING"));
  EXPECT_TRUE(view->seen.contains("PUSH_OTHER"));
  view->SendRequest("<SOMETHING />");
  view->GetParentFrame()->closeFrame();
  answerAll();
}

TEST_F(LayoutTest, OnlyWindowsOfTheZoneAreOnScreen) {
  CChildFrame* holdings = app.m_windows.openOrRaise(WindowKind::InstrumentBalanceView);
  CChildFrame* clock = app.m_windows.openOrRaise(WindowKind::ClockView);
  app.mainFrame().SetZone("ZoneB");
  settle();
  EXPECT_FALSE(holdings->isVisible());
  EXPECT_TRUE(clock->isVisible());
  app.mainFrame().SetZone("ZoneA");
  settle();
  EXPECT_TRUE(holdings->isVisible());
}

}  // namespace
