#include "support/ShellFixture.h"

namespace {

struct WindowPoolsTest : ShellFixture {
  WindowPoolsTest() { app.m_windows.provide<PlainView>(WindowKind::CashSummaryView); }
  ~WindowPoolsTest() override { app.mainFrame().desktop().closeAll(); }
};

TEST_F(WindowPoolsTest, AThirdCashSummaryBringsTheFirstForward) {
  EXPECT_EQ(app.m_cashSummaries.OpenWindow(), nullptr);
  app.m_cashSummaries.CreateSlotSet(2, WindowKind::CashSummaryView);
  CChildFrame* first = app.m_cashSummaries.OpenWindow();
  app.m_cashSummaries.OpenWindow();
  EXPECT_EQ(app.m_cashSummaries.OpenWindow(), nullptr);
  EXPECT_TRUE(first->isActive());
}

TEST_F(WindowPoolsTest, OrderBooksHearWhatIsToldToAll) {
  struct Book : CProcessorView {
    std::vector<int> heard;
    void OnRefresh(qintptr what, qintptr) override { heard.push_back(int(what)); }
  };
  app.m_windows.provide<Book>(WindowKind::OrderBookHKG);
  EXPECT_EQ(app.m_orderBooksHK.OpenWindow(), nullptr);
  app.m_orderBooksHK.CreateSlotSet(2, WindowKind::OrderBookHKG);
  auto* first = static_cast<Book*>(app.m_orderBooksHK.OpenWindow()->GetActiveView());
  auto* second = static_cast<Book*>(app.m_orderBooksHK.OpenWindow()->GetActiveView());
  app.m_orderBooksHK.Broadcast(5);
  settle();
  EXPECT_EQ(first->heard, std::vector{5});
  EXPECT_EQ(second->heard, std::vector{5});
}

TEST_F(WindowPoolsTest, TheNextFormForAIOrdersTakesOver) {
  struct Form : CProcessorView, AIOrderTarget {
    Form() { SetTarget(true); }  // as its saved layout says
    void FillFromAIOrder(const AIOrderRecord&) override {}
  };
  app.m_windows.provide<Form>(WindowKind::AIOrdersInput);
  CWindowPool& forms = app.m_aiOrderInputs;
  forms.CreateSlotSet(3, WindowKind::AIOrdersInput);
  CChildFrame* first = forms.OpenWindowAsTarget(true);
  CChildFrame* second = forms.OpenWindowAsTarget(true);
  EXPECT_EQ(forms.target(), first);
  EXPECT_FALSE(dynamic_cast<Form*>(second->GetActiveView())->IsTarget()) << "only one shows the mark";
  first->closeFrame();
  EXPECT_EQ(forms.target(), second);
}

}  // namespace
