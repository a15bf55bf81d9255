// Which window takes what another one hands over.
#include "core/AppMessages.h"
#include "shell/app/SessionStart.h"
#include "shell/windows/DetailWindows.h"
#include "support/ShellFixture.h"

using namespace Qt::StringLiterals;

namespace {

using K = WindowKind;

struct Window : CProcessorView, OrderDetailWindow, PLDetailWindow {
  QString shows;
  std::vector<qintptr> codes;

  void ShowOrder(const COrders& order, int) override { shows = order.OrderNo; }
  void SetQuery(const QString&, const QString& symbol, const QDate&, const QDate&) override { shows = symbol; }
  qintptr onMessage(platform::Message& message) override {
    if (message.id == WM_APP_MINIQUOTE_SHOW_CODE || message.id == WM_APP_QUOTE_ADD_CODE)
      codes.push_back(message.wParam);
    return CProcessorView::onMessage(message);
  }
};

struct Openers : ShellFixture {
  CMdiBackground& desktop = app.mainFrame().desktop();

  Openers() {
    SetUpWindowPools(app, true);
    settle();
    for (const WindowRow& row : WindowCatalogue::rows()) app.m_windows.provide<Window>(row.kind);
  }

  static Window& in(const platform::MdiFrame* frame) { return dynamic_cast<Window&>(*frame->view()); }
  // The kind of the window in front; Count when there is none.
  K front() const {
    return desktop.activeFrame() ? static_cast<CChildFrame*>(desktop.activeFrame())->row().kind : K::Count;
  }
};

}  // namespace

TEST_F(Openers, OpenDetailsTurnToTheNextThing) {
  COrders first, second;
  second.OrderNo = "2";
  app.OpenOrderDetail(0, first);
  app.OpenPLDetailForSymbol("00005", "HKG");
  app.OpenOrderDetail(0, second);
  app.OpenPLDetailForSymbol("00700", "HKG");
  EXPECT_EQ(desktop.frames().size(), 2u);
  EXPECT_EQ(front(), K::PLDetailView) << "what was asked for last";
  EXPECT_EQ(in(desktop.activeFrame()).shows, "00700");
  EXPECT_EQ(in(app.m_windows.find(K::OrderDetailView)).shows, "2");
  desktop.closeAll();
}

TEST_F(Openers, ACodeGoesToTheQuotesOfItsMarket) {
  const Window& mini = in(app.OpenWindow(K::MiniQuoteView));
  const Window& multi = in(app.OpenWindow(K::MultiQuoteView));
  app.ShowSymbolInQuotes("00700");
  app.ShowSymbolInQuotes("600519");
  settle();
  EXPECT_EQ(mini.codes, std::vector<qintptr>{700});
  EXPECT_EQ(multi.codes, std::vector<qintptr>{600519});
}

TEST_F(Openers, NoticesComeByThemselvesOnlyInTheUsersLanguage) {
  const auto arrive = [&](const char* language) {
    gate.answers["NOTICEDETAIL_LISTBYUNVIEWED"] =
        "<ANSWERS><ROW NoticeID='1' LanguageCode='" + QByteArray(language) + "'/></ANSWERS>";
    app.mainFrame().SendRequest("<NOTICEDETAIL_LISTBYUNVIEWED />");
    answerAll();
    settle();
  };
  arrive("zh_TW");
  EXPECT_EQ(front(), K::Count);
  arrive("en_US");
  ASSERT_EQ(front(), K::NoticeListView);
  app.m_commands.run(opening(WindowKind::NoticeListView));  // all notices
  answerAll();
  settle();
  EXPECT_EQ(in(desktop.activeFrame()).GetDocument().mode, 1);
}
