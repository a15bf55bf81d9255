#include <gtest/gtest.h>

#include "model/routing/ReplyTable.h"

namespace {

struct Listener {
  QStringList seen;
  void addBalance(const XmlNode& row) { seen << row.attr("Currency"); }
  void refresh(const XmlNode& element) { seen << element.name(); }
  void onAny(const CApiReplyData& reply) { seen << reply.API + reply.element.name(); }
};

const ReplyTable<Listener> table = {{{"LIST"}, eachRow(&Listener::addBalance)},
                                    {{"PUSH_A", "PUSH_B"}, answer(&Listener::refresh)},
                                    {{"ANY"}, whole(&Listener::onAny)}};

QStringList seenOf(const char* api, const char* xml) {
  CApiReplyData reply;
  reply.API = api;
  reply.element = XmlNode::parse(QByteArray(xml));
  Listener listener;
  if (!table.handle(listener, reply)) return {"not in the table"};
  return listener.seen;
}

TEST(ReplyTable, HandsOutWhatEachOperationWants) {
  const char* list = "<ANSWERS><ROW Currency='HKD'/><NOTE/><ROW Currency='USD'/></ANSWERS>";
  EXPECT_EQ(seenOf("LIST", list), QStringList({"HKD", "USD"}));
  EXPECT_EQ(seenOf("PUSH_A", "<ANSWER/>"), QStringList({"ANSWER"}));
  EXPECT_EQ(seenOf("PUSH_B", "<ANSWER/>"), QStringList({"ANSWER"}));
  EXPECT_EQ(seenOf("ANY", "<ERRORS/>"), QStringList({"ANYERRORS"}));
  EXPECT_EQ(seenOf("list", list), QStringList({"not in the table"}));
}

TEST(ReplyTable, LeavesElementsOfAnotherFormAlone) {
  EXPECT_EQ(seenOf("LIST", "<ERRORS><ROW ErrNo='1'/></ERRORS>"), QStringList());
  EXPECT_EQ(seenOf("LIST", "<ANSWER Currency='HKD'/>"), QStringList());
  EXPECT_EQ(seenOf("PUSH_A", "<ANSWERS><ROW/></ANSWERS>"), QStringList());
}

}  // namespace
