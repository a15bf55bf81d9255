#include "ModelTest.h"
#include "core/VersionNumber.h"

class ReplyRouterTest : public ModelTest {
 protected:
  struct Broken : CApiProcessor {
    void OnApiReply(const CApiReplyData&) override { throw std::runtime_error("a fault"); }
    void OnApiPush(const CApiReplyData&) override { throw 1; }
  };
};

TEST_F(ReplyRouterTest, StoresFirstAndThenTellsWhoHasAsked) {
  struct View : CApiProcessor {
    explicit View(CMainStorage& m) : model(m) {}
    void OnApiReply(const CApiReplyData&) override { seen = model.symbols.GetSymbol("00005", "HKG"); }
    CMainStorage& model;
    const CSymbol* seen = nullptr;
  } view(model);
  view.SendRequest("<SYMBOL_LISTSINGLE />");
  answerAll();
  EXPECT_TRUE(view.seen);
}

TEST_F(ReplyRouterTest, AWindowMayCloseOrFailBeforeItsAnswer) {
  auto closed = std::make_unique<Listener>();
  Broken broken;
  Listener open;
  closed->SendRequest("<SYMBOL_LISTSINGLE />");
  broken.SendRequest("<BANK_LISTSEARCH />");
  open.SendRequest("<CURRENCY_LISTALL />");
  closed.reset();
  answerAll();
  EXPECT_TRUE(model.symbols.GetSymbol("00005", "HKG"));
  EXPECT_TRUE(model.system.GetBank("004"));
  EXPECT_EQ(open.replies, QStringList("CURRENCY_LISTALL"));
}

TEST_F(ReplyRouterTest, PushesReachEveryListenerOnce) {
  Broken broken;
  Listener first, second;
  {
    Listener closed;
    for (const CApiProcessor* listener :
         {static_cast<const CApiProcessor*>(&closed), static_cast<const CApiProcessor*>(&broken),
          static_cast<const CApiProcessor*>(&first), static_cast<const CApiProcessor*>(&first),
          static_cast<const CApiProcessor*>(&second)})
      router.RegisterProcessor(*listener);
  }
  push("<ANSWER API='PUSH_CSH_BAL'/>");
  push("<ANSWER API='PUSH_UNHEARD_OF'/>");
  EXPECT_EQ(first.pushes, QStringList({"PUSH_CSH_BAL", "PUSH_UNHEARD_OF"}));
  EXPECT_EQ(second.pushes, first.pushes);
}

TEST_F(ReplyRouterTest, SomePushesConcernTheProgramAlone) {
  load();
  Listener listener;
  router.RegisterProcessor(listener);
  gate.requests.clear();
  push("<ANSWER API='PUSH_MON_KICKOUT'/>");
  EXPECT_EQ(host.told.last(), "forced off 200076");
  push("<ANSWER API='PUSH_MON_FORCELOGOFF'/>");
  EXPECT_EQ(host.told.last(), "forced off 200077");
  push("<ANSWER API='PUSH_NEW_VER'/>");
  push("<ANSWER API='PUSH_PL_STATUS_CHANGED'/>");
  EXPECT_EQ(gate.requests, QStringList({"<NEW_VERSION_GET_INFO AppClass=\"3\" FromVersion=\"" HALVEX_VERSION "\" />",
                                        "<INSTRUMENTBALANCE_LISTBYACCOUNTID AccountID=\"H1\" />",
                                        "<INSTRUMENTBALANCE_LISTBYACCOUNTID AccountID=\"G1\" />"}));
  host.told.clear();
  answerAll();
  EXPECT_EQ(application.replies.first(), "NEW_VERSION_GET_INFO");
  EXPECT_FALSE(host.told.contains("loaded")) << "no load has ended";
  EXPECT_TRUE(listener.pushes.isEmpty());
}
