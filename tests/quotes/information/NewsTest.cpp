#include <QTextBrowser>

#include "quotes/information/InformationFixture.h"

namespace {

class News : public InformationFixture {
 protected:
  static QByteArray notices() {
    QByteArray rows = R"(<ROW NoticeID="N1" LanguageCode="zh_TW" Title="通告"/>)";
    for (const QByteArray id : {"N1", "N2", "N3", "N4", "N5"})
      rows += "<ROW NoticeID='" + id + "' LanguageCode='en_US' Title='About " + id + "' DetailB64='" +
              ("Text_/N_of " + id).toBase64() + "'/>";
    return "<ANSWERS>" + rows + "</ANSWERS>";
  }
  // Chosen from the menu, and answered.
  CProcessorView& browse(WindowKind kind) {
    CProcessorView& view = openView(kind);
    answerAll();
    settle();
    return view;
  }
  static QString detail(const QWidget& view) {
    const auto* pane = view.findChild<QTextBrowser*>();
    return pane ? pane->toPlainText() : QString();
  }
  static QString viewed(const char* name, const char* idName, const QStringList& ids) {
    QString text;
    for (const QString& id : ids)
      text += QString("<%1 AccountID=\"U1\" ClientID=\"U1\" %2=\"%3\" />\r\n").arg(name, idName, id);
    return text;
  }
  void confirm(const QWidget& view, WindowKind kind, const char* caption = "Confirm") {
    gate.requests.clear();
    button(view, caption).click();
    EXPECT_TRUE(waitFor([&] { return !app.m_windows.find(kind); }));
  }
};

TEST_F(News, WhatWasReadOrTickedIsReportedInOneText) {
  file("NOTICEDETAIL_LISTBYUNVIEWED", notices());
  const QWidget& view = openView(WindowKind::NoticeListView, {.mode = 1});
  ASSERT_EQ(rowsOf(view).size(), 5);
  EXPECT_EQ(detail(view), "");
  clickCell(view, 1, 0);
  EXPECT_EQ(detail(view), "Text_/N_of N2");
  clickCell(view, 3, 0, 10);  // on its box
  clickCell(view, 4, 0);
  clickCell(view, 4, 0, 10);                          // read, but to come again
  file("NOTICEDETAIL_LISTBYUNVIEWED", "<ANSWERS/>");  // the open list keeps what it has
  confirm(view, WindowKind::NoticeListView);
  EXPECT_EQ(gate.requests, QStringList{viewed("NOTICEVIEWED_INSERT", "NoticeID", {"N2", "N4"})});
}

TEST_F(News, WhatComesByItselfOpensBesideTheWindowInUse) {
  app.m_windows.provide<PlainView>(WindowKind::InstrumentBalanceView);
  CChildFrame& inUse = *app.OpenWindow(WindowKind::InstrumentBalanceView);
  inUse.setPlace({0, 0, 600, 400});
  file("NOTICEDETAIL_LISTBYUNVIEWED", notices());
  const platform::Turn byItself(platform::Turn::Others);
  const auto& news = openView(WindowKind::NoticeListView, {.mode = 1});
  EXPECT_FALSE(news.GetParentFrame()->place().intersects(inUse.place()));
}

TEST_F(News, BrowsingReportsNothingAndFollowsTheLanguage) {
  gate.answers["NOTICEDETAIL_LISTBYEFFECTIVE"] = notices();
  const QWidget& view = browse(WindowKind::NoticeListView);
  clickCell(view, 0, 0);
  speak(1);
  EXPECT_EQ(rowsOf(view), QStringList{"通告"});
  EXPECT_EQ(detail(view), "");
  speak(0);
  clickCell(view, 0, 0);
  confirm(view, WindowKind::NoticeListView, "Close");
  EXPECT_EQ(gate.requests, QStringList());
}

TEST_F(News, AListThatIsAwaitedOrRefusedDoesNotPassForAnEmptyOne) {
  for (const auto& [kind, request] : {std::pair{WindowKind::NoticeListView, "NOTICEDETAIL_LISTBYEFFECTIVE"},
                                      {WindowKind::AdsListView, "ADVERTISEMENTDETAIL_LISTBYEFFECTIVE"},
                                      {WindowKind::HotPickListView, "HOTPICKS_LISTBYVIEWED"}}) {
    SCOPED_TRACE(request);
    const QWidget& view = openView(kind);
    const GridView& list = *view.findChild<GridView*>();
    EXPECT_EQ(list.whyEmpty(), "Loading...");
    gate.answers[request] = "<ERROR ErrNo='1' ErrDesc='Not today.'/>";
    answerAll();
    EXPECT_EQ(list.whyEmpty(), "");
    EXPECT_TRUE(shows(view, "Not today."));

    gate.connected = false;
    button(view, "Refresh").click();
    EXPECT_TRUE(shows(view, app.GetText(Text::LinkLost)));
    gate.connected = true;
    gate.answers[request] = "<ANSWERS/>";
    button(view, "Refresh").click();
    EXPECT_EQ(list.whyEmpty(), "Loading...");
    answerAll();
    EXPECT_EQ(list.whyEmpty(), "");
    EXPECT_FALSE(shows(view, "Not today."));
  }
}

TEST_F(News, WhatIsBeingReadOutlivesAReconnection) {
  gate.answers["NOTICEDETAIL_LISTBYEFFECTIVE"] = notices();
  gate.answers["HOTPICKS_LISTBYVIEWED"] = R"(<ANSWERS>
      <ROW HotPickID="A" Status="1" EffectiveFrom="20210101100000" Title="New" Title1="新" Detail="first"/>
      <ROW HotPickID="B" Status="1" EffectiveFrom="20200101100000" Title="Old" Title1="舊" Detail="second"
           Detail1="第二"/></ANSWERS>)";
  const QWidget& notices = browse(WindowKind::NoticeListView);
  const QWidget& picks = browse(WindowKind::HotPickListView);
  clickCell(picks, 1, 0);
  app.m_mainStorage.system.Clear();
  speak(0);  // as when all has been loaded again
  EXPECT_EQ(rowsOf(notices).size(), 5);
  EXPECT_EQ(rowsOf(picks).size(), 2);
  EXPECT_TRUE(detail(picks).startsWith("second"));
  speak(1);
  EXPECT_EQ(rowsOf(notices), QStringList{"通告"});
  EXPECT_TRUE(rowsOf(picks).value(1).endsWith("舊"));
  EXPECT_TRUE(detail(picks).startsWith("第二"));
}

TEST_F(News, HotPicksInEffectAreShownNewestFirstUntilTheyAreRead) {
  const QByteArray picks = R"(<ANSWERS>
      <ROW HotPickID="A" Status="1" EffectiveFrom="20200101100000" Title="Old"/>
      <ROW HotPickID="B" Status="1" EffectiveFrom="20210101100000" Title1="New" Detail1="one_/N_two"/>
      <ROW HotPickID="C" Status="1" EffectiveFrom="20200101100000" EffectiveTo="20200102100000" Title="Over"/>
      <ROW HotPickID="D" Status="1" EffectiveFrom="20900101100000" Title="To come"/>
      <ROW HotPickID="E" Status="0" EffectiveFrom="20200101100000" Title="Withdrawn"/></ANSWERS>)";
  file("HOTPICKS_LISTBYVIEWED", picks);
  constexpr WindowKind kind = WindowKind::HotPickListView;
  const QWidget& view = openView(kind, {.mode = 1});
  EXPECT_EQ(rowsOf(view), (QStringList{"2021/01/01 10:00:00|New", "2020/01/01 10:00:00|Old"}));
  EXPECT_TRUE(detail(view).startsWith("one\ntwo") && detail(view).contains("Disclaimer")) << qPrintable(detail(view));
  button(view, "All Read").click();
  confirm(view, kind);
  EXPECT_EQ(gate.requests, QStringList{viewed("HOTPICKSVIEWED_INSERT", "HotPickID", {"B", "A"})});

  const QWidget& again = openView(kind, {.mode = 1});
  EXPECT_EQ(rowsOf(again), QStringList());
  confirm(again, kind);
  gate.answers["HOTPICKS_LISTBYVIEWED"] = picks;
  EXPECT_EQ(rowsOf(browse(kind)).size(), 2);
}

}  // namespace
