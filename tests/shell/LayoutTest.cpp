#include "support/ShellFixture.h"

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "core/CRegistry.h"
#include "shell/app/LayoutKeeper.h"

namespace {

class RecordingView : public CProcessorView {
 public:
  QStringList seen;
  void OnInitialUpdate() override { AttachProcessor(true); }
  void ApplyZoom() override { seen << QStringLiteral("zoom %1").arg(zoomType()); }
  void OnApiReply(const CApiReplyData& reply) override { seen << reply.API; }
  void OnApiPush(const CApiReplyData& push) override { seen << push.API; }
  void OnLanguageChanged() override { seen << QStringLiteral("language"); }
  QSize sizeHint() const override { return {200, 100}; }
};

struct Row {
  QString name, place;
};

class ListView : public CProcessorView {
 public:
  CGridListCtrlQuorvin<Row>* list = new CGridListCtrlQuorvin<Row>(this);
  ListView() {
    list->setColumns({{.id = 0, .title = QStringLiteral("Name"), .width = 100, .text = &Row::name},
                      {.id = 1, .title = QStringLiteral("Place"), .width = 80, .text = &Row::place}});
    grid = list;
    oldColumnSection = QStringLiteral("0012-Order Book");
  }
};

class LayoutTest : public ShellFixture {
 protected:
  LayoutTest() {
    app.m_windows.provide<RecordingView>(WindowKind::ClockView);
    app.m_windows.provide<RecordingView>(WindowKind::InstrumentBalanceView);
  }
  QString setting(const char* name) const {
    const CAccountSettings* found = app.m_mainStorage.accounts.GetSetting(name);
    return found ? found->SettingValue : QString();
  }
};

TEST_F(LayoutTest, AWindowComesBackWhereItStood) {
  app.m_mainStorage.accounts.SetSetting("HV_POS_Clock", "120,300,560,900;1");
  auto* view = open<RecordingView>(WindowKind::ClockView);
  EXPECT_EQ(view->GetParentFrame()->place(), QRect(300, 120, 600, 440));
  EXPECT_EQ(view->zoomType(), 1);
  view->GetParentFrame()->setPlace({10, 20, 300, 200});
  view->GetParentFrame()->closeFrame();
  EXPECT_EQ(setting("HV_POS_Clock"), "20,10,220,310;1");
}

TEST_F(LayoutTest, ColumnsOfAnEarlyVersionMoveToTheServerOnce) {
  app.m_windows.provide<ListView>(WindowKind::OrderBookHKG);
  CRegistry old = CRegistry::profile("0012-Order Book");
  const std::pair<const char*, int> values[] = {
      {"ColumnCount", 2}, {"ColumnData_0", 2}, {"ColumnWidth_0", 90}, {"ColumnData_1", 1}, {"ColumnWidth_1", 140}};
  for (const auto& [name, value] : values) old.GetEntry(name).SetNumber(quint32(value));

  auto* view = open<ListView>(WindowKind::OrderBookHKG);
  const QString layout = view->list->columnLayout();
  EXPECT_EQ(layout, "Col_0,2,90;Col_1,1,140;Level,S;");
  EXPECT_EQ(old.GetEntry("ColumnCount").GetString(), "");
  view->GetParentFrame()->closeFrame();
  EXPECT_EQ(setting("HV_COL_OrdBkHK"), layout);
  EXPECT_EQ(open<ListView>(WindowKind::OrderBookHKG)->list->columnLayout(), layout);
}

TEST_F(LayoutTest, OfTwoListsOfOneKindTheTopmostSaysTheColumns) {
  app.m_windows.provide<ListView>(WindowKind::OrderBookHKG);
  std::vector<ListView*> lists;
  for (const int instance : {0, 1}) {
    CHalvexClientDoc document;
    document.instance = instance;
    lists.push_back(open<ListView>(WindowKind::OrderBookHKG, document));
  }
  for (ListView* changed : lists) {
    changed->list->setOwnWidth(0, changed->list->ownWidth(0) + 40);
    changed->GetParentFrame()->activate();
    app.mainFrame().SaveLayout();
    EXPECT_EQ(setting("HV_COL_OrdBkHK"), changed->list->columnLayout());
    changed->list->setOwnWidth(0, changed->list->ownWidth(0) + 40);  // not as the other will be
  }
}

TEST_F(LayoutTest, ADamagedEntryRestoresWhatItCan) {
  const struct {
    const char* saved;
    bool hasPlace;
    int zoom;
    int fields;
  } cases[] = {{"120,300,560,900;1;S", true, 1, 1}, {"120,300,560,900", true, 0, 0},       {"120,300;2", false, 2, 0},
               {"560,900,120,300;1", false, 1, 0},  {"0,0,2147483647,2147483647;9", true, 0, 0}, {";;", false, 0, 0},
               {"a,b,c,d;x;Y;N", false, 0, 2},      {"", false, 0, 0}};
  for (const auto& c : cases) {
    app.m_mainStorage.accounts.SetSetting("HV_POS_Clock", c.saved);
    auto* view = open<RecordingView>(WindowKind::ClockView);
    const QRect place = view->GetParentFrame()->place();
    EXPECT_EQ(place.size() != view->sizeHint() + QSize(2, 24), c.hasPlace) << c.saved;
    EXPECT_EQ(view->zoomType(), c.zoom) << c.saved;
    EXPECT_EQ(LayoutEntry::parse(c.saved).fields.size(), c.fields) << c.saved;
    view->GetParentFrame()->closeFrame();
  }
}

TEST_F(LayoutTest, TheDefaultOneCanBeSavedAfterTheLinkWasLost) {
  app.layout().loadDefault();
  app.m_mainStorage.Clear();  // as the next logon begins; the server has no columns of this user
  app.mainFrame().SaveLayout();
  EXPECT_EQ(setting("HV_W_Wnd"), ";Y");
}

TEST_F(LayoutTest, AFurtherWindowOfAKindTakesOnlyTheSize) {
  app.m_mainStorage.accounts.SetSetting("HV_POS_Clock", "120,300,560,900;1");
  CHalvexClientDoc second;
  second.instance = 2;
  auto* view = open<RecordingView>(WindowKind::ClockView, second);
  EXPECT_EQ(view->GetParentFrame()->place().size(), QSize(600, 440));
  EXPECT_NE(view->GetParentFrame()->place().topLeft(), QPoint(300, 120));
  view->GetParentFrame()->closeFrame();
  EXPECT_FALSE(setting("HV_POS_Clock_2").isEmpty());
  EXPECT_EQ(setting("HV_POS_Clock"), "120,300,560,900;1");
}

TEST_F(LayoutTest, RepliesAndPushesReachAWindowUntilItHasClosed) {
  auto* view = open<RecordingView>(WindowKind::ClockView);
  view->SendRequest("<SOMETHING />");
  answerAll();
  push("PUSH_OTHER", "<PUSH/>");
  EXPECT_TRUE(view->seen.contains("SOMETHING"));
  EXPECT_TRUE(view->seen.contains("PUSH_OTHER"));
  view->SendRequest("<SOMETHING />");
  view->GetParentFrame()->closeFrame();
  answerAll();
}

TEST_F(LayoutTest, AWindowMayAskAndCloseBeforeItIsShown) {
  struct Hasty : CProcessorView {
    void OnInitialUpdate() override {
      EXPECT_EQ(theApp().m_windows.openOrRaise(WindowKind::TopTenView), GetParentFrame());  // no second one
      GetParentFrame()->closeFrame();
    }
  };
  app.m_windows.provide<Hasty>(WindowKind::TopTenView);
  EXPECT_EQ(app.m_windows.openOrRaise(WindowKind::TopTenView), nullptr);
  EXPECT_EQ(app.m_windows.find(WindowKind::TopTenView), nullptr);
  EXPECT_TRUE(app.mainFrame().desktop().frames().empty());
}

TEST_F(LayoutTest, EachZoneHasItsWindowsAndKeepsTheirOrder) {
  std::vector<CChildFrame*> own;
  app.m_windows.provide<RecordingView>(WindowKind::AdditionalServicesView);
  const CChildFrame* ofBothZones = app.m_windows.open(WindowKind::AdditionalServicesView);  // under all others
  for (const WindowKind kind : {WindowKind::InstrumentBalanceView, WindowKind::TopTenView, WindowKind::OrderBookHKG}) {
    app.m_windows.provide<RecordingView>(kind);
    own.push_back(app.m_windows.open(kind));
  }
  const auto order = app.mainFrame().desktop().frames();
  app.mainFrame().SwitchZone();
  EXPECT_EQ(app.mainFrame().desktop().activeFrame(), ofBothZones);
  CChildFrame* clock = app.m_windows.openOrRaise(WindowKind::ClockView);
  for (const CChildFrame* frame : own) EXPECT_FALSE(frame->isVisible());
  clock->closeFrame();
  app.mainFrame().SwitchZone();
  for (const CChildFrame* frame : own) EXPECT_TRUE(frame->isVisible());
  EXPECT_EQ(app.mainFrame().desktop().frames(), order);
  EXPECT_EQ(app.mainFrame().desktop().activeFrame(), own.back());
}

}  // namespace
