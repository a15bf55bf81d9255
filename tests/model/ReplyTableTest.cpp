#include <gtest/gtest.h>

#include "model/ReplyTable.h"

namespace {

struct Balance {
  QString currency;
  static Balance CreateFromXml(const XmlNode& row) { return {row.attr("Currency")}; }
};

struct Listener {
  QStringList seen;
  void addBalance(const Balance& balance) { seen << balance.currency; }
  void refresh(const XmlNode& element) { seen << element.name(); }
  void onAny(const CApiReplyData& reply) { seen << reply.API + reply.element.name(); }
};

const ReplyTable<Listener> table = {{{"LIST"}, eachRow(&Listener::addBalance)},
                                    {{"PUSH_A", "PUSH_B"}, answer(&Listener::refresh)},
                                    {{"ANY"}, whole(&Listener::onAny)}};

QStringList seenOf(const char* api, const char* xml, bool decoded = false) {
  CApiReplyData reply;
  reply.API = api;
  reply.element = XmlNode::parse(QByteArray(xml));
  const RowReader read = table.reader(reply.API);
  if (decoded && read) reply.rows = read(reply.element);
  Listener listener;
  if (!table.handle(listener, reply)) return {"not in the table"};
  return listener.seen;
}

TEST(ReplyTable, HandsOutWhatEachOperationWants) {
  const char* list = "<ANSWERS><ROW Currency='HKD'/><NOTE/><ROW Currency='USD'/></ANSWERS>";
  EXPECT_EQ(seenOf("LIST", list), QStringList({"HKD", "USD"}));
  EXPECT_EQ(seenOf("LIST", list, true), QStringList({"HKD", "USD"}));
  EXPECT_EQ(seenOf("PUSH_A", "<ANSWER/>"), QStringList({"ANSWER"}));
  EXPECT_EQ(seenOf("PUSH_B", "<ANSWER/>"), QStringList({"ANSWER"}));
  EXPECT_EQ(seenOf("ANY", "<ERRORS/>"), QStringList({"ANYERRORS"}));
  EXPECT_EQ(seenOf("list", list), QStringList({"not in the table"}));
}

TEST(ReplyTable, LeavesElementsOfAnotherFormAlone) {
  EXPECT_EQ(seenOf("LIST", "<ERRORS><ROW ErrNo='1'/></ERRORS>", true), QStringList());
  EXPECT_EQ(seenOf("LIST", "<ANSWER Currency='HKD'/>", true), QStringList());
  EXPECT_EQ(seenOf("PUSH_A", "<ANSWERS><ROW/></ANSWERS>"), QStringList());
}

}  // namespace
