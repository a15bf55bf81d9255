// What the model tells of each reply and push, once it has filed it.
#include "ModelTest.h"

namespace {

QString describe(const ModelChanges& changes) {
  QStringList words;
  for (const COrders* order : changes.orders) words << order->OrderNo;
  for (const CSymbol* symbol : changes.instruments) words << symbol->Symbol;
  const std::pair<bool, const char*> kinds[] = {{changes.orderLists, "order lists"}, {changes.aiOrders, "AI orders"},
                                                {changes.balances, "balances"},      {changes.alerts, "alerts"},
                                                {changes.services, "services"},      {changes.options, "options"}};
  for (const auto& [isChanged, name] : kinds)
    if (isChanged) words << QLatin1String(name);
  return words.join(", ");
}

class ModelChangesTest : public ModelTest {
 protected:
  // Of what has come since the last time: one line for each telling.
  std::string told() {
    QStringList lines;
    for (const ModelChanges& changes : std::exchange(host.changes, {})) lines << describe(changes);
    return lines.join(" | ").toStdString();
  }
};

TEST_F(ModelChangesTest, EachPushTellsOnceWhatItHasChanged) {
  load();
  told();
  const struct {
    const char* push;
    const char* tells;
  } rows[] = {
      {"API='PUSH_ORD_NEW' OrderNo='7' AccountID='H1' AccountType='M' Exchange='HKG' VersionNo='3'", "7"},
      {"API='PUSH_ORD_QUE' OrderNo='7' Status='301' VersionNo='4'", "7"},
      {"API='PUSH_ORD_QUE' OrderNo='7' Status='201' VersionNo='2'", ""},
      {"API='PUSH_ORD_ALG_NEW' OrderNo='7' SeqNo='1' Status='0'", "7"},
      {"API='PUSH_ORD_FIL_DET' OrderNo='7' SeqNo='1' FillQty='100'", "7"},
      {"API='PUSH_TRD' OrderNo='8' AccountID='H1' AccountType='M' Exchange='HKG'", "8"},
      {"API='PUSH_ORD_NEW' OrderNo='9' AccountID='another' AccountType='M' Exchange='HKG'", ""},
      {"API='PUSH_ORD_QUE' OrderNo='10' Status='301' VersionNo='2'", ""},
      {"API='PUSH_ORD_NEW' OrderNo='10' AccountID='H1' AccountType='M' Exchange='HKG' VersionNo='1'", "10, 10"},
      {"API='PUSH_AIORDERS_UPDATE' AIRefNo='7' Status='2'", "AI orders"},
      {"API='PUSH_CSH_BAL' AccountID='H1' AccountType='M' Currency='HKD'", "balances"},
      {"API='PUSH_CSH_BAL' AccountID='another' AccountType='M' Currency='HKD'", ""},
      {"API='PUSH_CSH_ALL' AccountID='H1' AccountType='M'", "balances"},
      {"API='PUSH_INS_BAL' AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00005'", "balances"},
      {"API='PUSH_TRIGGER_PX_ACK' AccountID='H1' Exchange='HKG' Symbol='00005' SeqNo='1' Status='2'", "alerts"},
      {"API='PUSH_ACCOUNTSERVICE_UPDATE' AccountID='H1' AccountType='M' ServiceID='S2' Status='2'", "services"},
  };
  for (const auto& row : rows) {
    push(QByteArray("<ANSWER ") + row.push + "/>");
    EXPECT_EQ(told(), row.tells) << row.push;
  }
}

TEST_F(ModelChangesTest, AListTellsOnceHoweverManyRowsItHas) {
  load();
  told();
  file("ORDERS_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='7'/><ROW OrderNo='8'/></ANSWERS>");
  file("ORDERS_FILL_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='7' SeqNo='1'/><ROW OrderNo='8' SeqNo='1'/></ANSWERS>");
  file("ORDERS_ALGO_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='7' SeqNo='1'/></ANSWERS>");
  file("AIORDERS_LISTBYACCOUNTID", "<ANSWERS/>");
  file("CASHBALANCE_LISTSEARCH", "<ERRORS><ROW ErrNo='1'/></ERRORS>");
  EXPECT_EQ(told(), "order lists | order lists | order lists | AI orders");
  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00700' Exchange='HKG'/>");
  EXPECT_EQ(told(), "00700");
  push("<ANSWER API='PUSH_DAYEND' Zone='ZoneB'/>");
  EXPECT_EQ(told(), "order lists, balances");
}

TEST_F(ModelChangesTest, AnOrderWithoutANumberIsNone) {
  load();
  const size_t before = model.orders.GetZoneOrders("ZoneA").size();
  const QByteArray row = "AccountID='H1' AccountType='M' Exchange='HKG' Status='301'/>";
  file("ORDERS_LISTBYACCOUNTID", "<ANSWERS><ROW " + row + "</ANSWERS>");
  push("<ANSWER API='PUSH_ORD_NEW' " + row);
  EXPECT_EQ(model.orders.GetZoneOrders("ZoneA").size(), before);
}

}  // namespace
