// Whatever the server sends, the next good load finds the model as if nothing had been.
#include <set>

#include "ModelTest.h"

class BadInputTest : public ModelTest {
 protected:
  // Every name that the model listens to.
  static std::set<QString> names() {
    std::set<QString> names;
    for (const char* push : {"PUSH_ORD_NEW",
                             "PUSH_TRD",
                             "PUSH_ORD_QUE",
                             "PUSH_ORD_REJ",
                             "PUSH_ORD_FIL",
                             "PUSH_ORD_FIL_DET",
                             "PUSH_ORD_MOD_APP",
                             "PUSH_ORD_MOD_AUTO_ALGO",
                             "PUSH_ORD_ALG_NEW",
                             "PUSH_ORD_ALG_TRIG",
                             "PUSH_AIORDERS_INSERT",
                             "PUSH_AIORDERS_UPDATE",
                             "PUSH_INS_BAL",
                             "PUSH_CSH_BAL",
                             "PUSH_CSH_ALL",
                             "PUSH_MST_CHG",
                             "PUSH_MST_DEL",
                             "PUSH_EXG_STATUS",
                             "PUSH_ACCOUNTSERVICE_UPDATE",
                             "PUSH_TRIGGER_PX_TRIGGERED",
                             "PUSH_TRIGGER_PX_ACK",
                             "PUSH_MSR_ACCOUNT",
                             "PUSH_MSR_ACCOUNTTYPE",
                             "PUSH_CLNT_GREY_MKT_DELETE",
                             "PUSH_HOTPICK_CHECKED",
                             "PUSH_DAYEND",
                             "PUSH_PL_STATUS_CHANGED",
                             "HOTPICKS_LISTBYVIEWED",
                             "NOTICEDETAIL_LISTBYUNVIEWED",
                             "ADVERTISEMENTDETAIL_LISTBYUNVIEWED",
                             "SYMBOLOPTIONS_LISTSINGLE",
                             "ACCOUNTTRIGGERPRICE_DELETE"})
      names.insert(push);
    return names;
  }
};

TEST_F(BadInputTest, LeavesNoTraceInTheNextLoad) {
  std::set<QString> apis = names();
  std::set<QByteArray> attributes;
  for (const auto& [api, element] : gate.answers) {
    apis.insert(api);
    const XmlNode answer = XmlNode::parse(element);
    for (auto row = answer.raw().first_child(); row; row = row.next_sibling())
      for (auto attribute = row.first_attribute(); attribute; attribute = attribute.next_attribute())
        attributes.insert(attribute.name());
  }
  for (const char* more :
       {"K1", "K2", "K3", "K4", "K5", "K6", "V1", "TBL", "StatusFlag", "VersionNo", "Date", "AIRefNo"})
    attributes.insert(more);

  load();
  const QByteArray values[] = {"",
                               "1",
                               "-1",
                               "99999999999999999999999",
                               "1e999",
                               "nan",
                               "12abc",
                               "00000000000000",
                               "20261332256199",
                               "%s%n{0}",
                               "(((((",
                               QByteArray(100'000, 'Y'),
                               "\xF0\x9F\x98\x80\xFF"};
  for (const QByteArray& value : values) {
    QByteArray all;
    for (const QByteArray& attribute : attributes) all += ' ' + attribute + "='" + value + '\'';
    for (const QString& api : apis) {
      const QByteArray row =
          " API='" + api.toLatin1() + '\'' + (value.size() < 1000 ? all : " StatusFlag='" + value + '\'');
      for (const QByteArray& element :
           {"<ANSWER" + row + "/>", "<ANSWERS" + row + "><ROW" + row + "/><ROW" + row + "/><X/>text</ANSWERS>",
            "<ERRORS" + row + "><ROW" + row + "/></ERRORS>", "<ROW" + row + "/>"}) {
        push(element);
        file(api.toLatin1().constData(), element);
      }
      gate.forgetAnswers();
    }
  }

  model.Clear();
  host.told.clear();
  load();
  EXPECT_EQ(host.told.count("loaded"), 1);
  EXPECT_EQ(model.orders.GetOrder("1001")->Price, 60);
  EXPECT_EQ(model.orders.GetZoneOrders("ZoneA").size(), 1u);
  EXPECT_EQ(model.accounts.GetTradingAccountType("ZoneA")->AccountID, "H1");
  EXPECT_EQ(model.symbols.GetSymbol("00005", "HKG")->TickUp(0.25, 1), 0.255);
  EXPECT_EQ(model.system.FormatErrorText("Over the limit 500 today", 0), "Limit 500");
}

TEST_F(BadInputTest, NeitherPatternsNorTicksFromTheServerHoldTheProgramUp) {
  const QByteArray endless = QByteArray("(a+)+$").toBase64();
  file("ERRORLIB_LISTALL", "<ANSWERS><ROW ErrorCode='0' DescENG='eA==' Pattern='" + endless + "'/></ANSWERS>");
  EXPECT_EQ(model.system.FormatErrorText(QString(990, u'a') + u'!', 0).size(), 991);

  file("SPREADTABLE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' SpreadTableCode='1' FromPrice='0' ToPrice='1e300' SpreadValue='0.001'/>"
       "<ROW Exchange='HKG' SpreadTableCode='2' FromPrice='-1e300' ToPrice='1e300' SpreadValue='1e300'/>"
       "<ROW Exchange='HKG' SpreadTableCode='3' FromPrice='1' ToPrice='2' SpreadValue='0'/>"
       "<ROW Exchange='HKG' SpreadTableCode='4' FromPrice='0' ToPrice='2' SpreadValue='-0.001'/></ANSWERS>");
  EXPECT_LE(model.symbols.GetHkSpreadSteps("1")->size(), 200'000u);
  for (const char* code : {"2", "3", "4"}) EXPECT_LE(model.symbols.GetHkSpreadSteps(code)->size(), 2u) << code;
}

TEST_F(BadInputTest, IsReadAsFarAsItGoesAndLoggedOnce) {
  load();
  static QStringList log;
  const auto before =
      qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) { log << line; });
  const QByteArray row =
      "<ROW OrderNo='8' Exchange='HKG' Status='987' GainPx='1.5 HKD' MxLp='3x' SendDateTime='20261328093000'"
      " LastFillDT='00000000000000' Price='0.29' StopPx=''/>";
  for (int time = 0; time < 2; ++time) {
    file("ORDERS_LISTBYACCOUNTID", "<ANSWERS>" + row + row + "</ANSWERS>");
    file("CASHVOUCHER_LISTBYACCOUNTID", "<ANSWERS><ROW Amount='1'/><ROW Amount='2'/></ANSWERS>");
  }
  qInstallMessageHandler(before);

  const COrders& order = *model.orders.GetOrder("8");
  EXPECT_EQ(order.GainPx, 1.5);
  EXPECT_EQ(order.MxLp, 3);
  EXPECT_EQ(order.SendDateTime, 0);
  EXPECT_FALSE(order.CanCancel);
  for (const char* what : {"GainPx", "MxLp", "SendDateTime", "987", "VoucherNo"})
    EXPECT_EQ(log.filter(what).size(), 1) << what;
  EXPECT_EQ(log.size(), 5) << log.join(u'\n').toStdString();
}
