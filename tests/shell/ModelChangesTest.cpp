// Windows hear what has changed in the model.
#include <functional>

#include "model/ModelChanges.h"
#include "platform/UsersTurn.h"
#include "support/ShellFixture.h"

namespace {

struct HearingView : CProcessorView {
  static inline QStringList heard;
  static inline std::function<void(HearingView&)> whenTold;

  ~HearingView() override { heard << "gone"; }
  void OnInitialUpdate() override { AttachProcessor(false); }
  void OnModelChanged(const ModelChanges& changes) override {
    heard << (changes.balances ? "balances" : "options");
    if (whenTold) whenTold(*this);
  }
  void OnApiReply(const CApiReplyData&) override { heard << "answer"; }
};

struct ModelChangesToWindows : ShellFixture {
  ModelChangesToWindows() {
    HearingView::heard.clear();
    HearingView::whenTold = {};
    for (const WindowKind kind : {WindowKind::ClockView, WindowKind::TopTenView, WindowKind::InstrumentBalanceView}) {
      app.m_windows.provide<HearingView>(kind);
      views.push_back(open<HearingView>(kind));
    }
  }
  void pushBalance() {
    app.m_mainStorage.changes.balances = true;
    push("PUSH_UNHEARD_OF", "<ANSWER/>");
  }
  std::vector<HearingView*> views;
};

TEST_F(ModelChangesToWindows, WindowsMayCloseOrFailWhileTheyAreTold) {
  HearingView::whenTold = [](HearingView&) { throw std::runtime_error("a fault"); };
  pushBalance();
  EXPECT_EQ(HearingView::heard, QStringList({"balances", "balances", "balances"})) << "the others, too";

  HearingView::heard.clear();
  HearingView::whenTold = [this](HearingView&) { app.mainFrame().CloseAllChildren(); };
  pushBalance();
  EXPECT_EQ(HearingView::heard.count("balances"), 1);
  EXPECT_EQ(HearingView::heard.count("gone"), 3) << "the one that was told, too, once it was through";
}

TEST_F(ModelChangesToWindows, WhoHasAskedHearsOfItBeforeTheAnswer) {
  gate.answers["CASHBALANCE_LISTSEARCH"] = "<ANSWERS/>";
  views[0]->SendRequest("<CASHBALANCE_LISTSEARCH/>");
  app.m_mainStorage.changes.balances = true;
  answerAll();
  EXPECT_EQ(HearingView::heard, QStringList({"balances", "balances", "balances", "answer"}));
}

// The user applies options in one window; what that leads to in another is not theirs.
TEST_F(ModelChangesToWindows, ItIsNeverTheUsersDoing) {
  bool isUser = false, mayTakeTyped = false;
  HearingView::whenTold = [&](HearingView&) {
    isUser |= platform::isUsersTurn();
    mayTakeTyped |= platform::wasAskedForSince(std::chrono::milliseconds(1));
  };
  const platform::Turn click(platform::Turn::User);
  app.m_mainStorage.options.Save();
  EXPECT_EQ(HearingView::heard, QStringList({"options", "options", "options"}));
  EXPECT_FALSE(isUser);
  EXPECT_FALSE(mayTakeTyped);
  EXPECT_TRUE(platform::isUserActing());
}

}  // namespace
