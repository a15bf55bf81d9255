#include <gtest/gtest.h>

#include "core/Crypto.h"
#include "core/Deployment.h"
#include "practice/RawClient.h"
#include "practice/setup/ReadyUser.h"

using namespace Qt::StringLiterals;

TEST(PracticeLogon, RegistersAComputerAndChecksItsKeyAndThePin) {
  MarketThread market;
  const RsaKeyPair device = GenerateRsaKeyPair();
  QString registration;
  {
    RawClient client(market);
    client.session = client.exchange("LogonReq", QString()).attr("Session");
    const QString key = client.ask(XmlElement("SSO_REQUEST_REGISTRATION").attr("LogonID", "DEMO")).attr("OneTimeKey");
    const auto apply = [&](const char* idNo) {
      return client
          .ask(XmlElement("SSO_REGISTRATION")
                   .attr("LogonID", "DEMO")
                   .attr("IDNo", idNo)
                   .attr("PIN", sealed(u"888888"_s, key))
                   .attr("MobileCountryCode", "852")
                   .attr("MobileNo", "91230101"))
          .attr("Result");
    };
    EXPECT_EQ(apply("999"), u"0");
    ASSERT_EQ(apply("112"), u"1");
    const auto verify = [&](const char* code) {
      return client.ask(XmlElement("SSO_REGISTRATION_VERIFY")
                            .attr("LogonID", "DEMO")
                            .attr("SMSCode", code)
                            .attr("UUID", "device-1")
                            .attr("ClientKey", QString::fromLatin1(device.publicKey)));
    };
    EXPECT_EQ(verify("000000").attr("Result"), u"0");
    const XmlNode registered = verify("123456");
    ASSERT_EQ(registered.attr("Result"), u"1");
    registration = registered.attr("RegistrationID");
  }
  market.restart();  // what was registered is kept

  const auto logon = [&](const QString& pin, const QByteArray& privateKey) {
    return RawClient(market).logon({.clientCode = u"C880101"_s,
                                    .registrationId = registration,
                                    .deviceId = u"device-1"_s,
                                    .privateKey = QString::fromLatin1(privateKey)},
                                   pin);
  };
  EXPECT_EQ(logon(u"888888"_s, device.privateKey), u"1");
  EXPECT_EQ(logon(u"888889"_s, device.privateKey), u"5");
  EXPECT_EQ(logon(u"888888"_s, GenerateRsaKeyPair().privateKey), u"8");
}

TEST(PracticeLogon, AUserIsLeftReadyOnThisComputer) {
  MarketThread market;
  Deployment::use(Deployment::load(market.deploymentFile()));
  platform::SettingsStore settings(market.folder() + u"/settings.json"_s);
  const SsoStore clients(settings);
  ASSERT_TRUE(market.run([&](PracticeMarket& m) { return registerThisComputer(m, u"DEMO"_s, clients); }));
  ASSERT_EQ(clients.users().size(), 1);
  EXPECT_EQ(RawClient(market).logon(clients.read(clients.users().front()), u"888888"_s), u"1");
}

TEST(PracticeLogon, AForcedPinChangeComesBeforeEverythingElse) {
  MarketThread market;
  RawClient client(market);
  ASSERT_EQ(client.logon(u"LATE"_s, u"333333"_s), u"2");
  EXPECT_TRUE(client.ask(XmlElement("E_ACCOUNT_LIST_ALL").attr("ClientCode", "C880103")).is("ERRORS"));
}

// What the client asks for after a logon, in its order. Each answer has rows unless it is named here.
TEST(PracticeLogon, TheStartUpLoadIsAnswered) {
  MarketThread market;
  RawClient client(market);
  client.enter(u"DEMO"_s, u"888888"_s);
  const char* requests[] = {
      "<GENERALSETTINGS_LISTSELECTED SettingNameList=\"HV_Flags,HV_SSEDataFeedHost\" />",
      "<ACCOUNTSETTINGS_LISTSEARCH AccountID=\"880101\" SettingName=\"HV_\" />",
      "<ERRORLIB_LISTALL />",
      "<EXCHANGE_LISTALL OrderBy=\"0\" />",
      "<EXCHANGESTATUS_LISTALL />",
      "<SYSTEM_ACCTTYPE_LIST />",
      "<ORDERTYPE_LISTALL OrderBy=\"0\" />",
      "<ORDERTYPECHANNEL_LISTSEARCH Exchange=\"\" Channel=\"1\" OrderType=\"\" />",
      "<TIMEINFORCE_LISTALL OrderBy=\"0\" />",
      "<TIMEINFORCECHANNEL_LISTSEARCH Exchange=\"\" Channel=\"1\" TimeInForce=\"\" />",
      "<CURRENCY_LISTALL OrderBy=\"0\" />",
      "<BROKER_LISTALL  />",
      "<GREY_MKT_BROKER_LISTALL  />",
      "<GREY_MKT_AUTHORIZED_LISTALL  />",
      "<ZONE_LISTALL  />",
      "<ZONECURRENCY_LISTALL  />",
      "<EXCHANGE_PXPRECISION_LISTALL  />",
      "<BANK_LISTSEARCH BankID=\"\" BankName=\"\" />",
      "<FEES_LISTALL OrderBy=\"0\" />",
      "<EXCHANGEACCOUNTTYPE_LISTALL  />",
      "<ACCOUNTCLASSFEES_LISTALL  />",
      "<DEPOSITMETHOD_LISTALL Channel=\"1\" />",
      "<SYMBOLALIAS_LISTALL />",
      "<SPREADTABLE_LISTALL />",
      "<SYMBOL_GREYMARKET_LISTALL Exchange=\"HKG\" />",
      "<ACCOUNTTYPE_LIST_TUPLE HAccountID=\"880101\" HAccountType=\"M\" GAccountID=\"880101\" GAccountType=\"MG\" />",
      "<SERVICES_LISTBYACCOUNTID AccountID=\"880101\"  />",
      "<SERVICESPOPUP_LISTALL  />",
      "<ACCOUNTCONTACT_LISTBYACCOUNTTYPE AccountID=\"880101\" AccountType=\"M\" />",
      "<ACCOUNTBANK_LISTBYACCOUNTID AccountID=\"880101\" />",
      "<ACCOUNTSERVICE_LISTBYACCOUNTID AccountID=\"880101\"  AccountType=\"M\" />",
      "<CASHBALANCE_LISTSEARCH AccountID=\"880101\" AccountType=\"M\" Currency=\"\" Push=\"0\" />",
      "<INSTRUMENTBALANCE_LISTSEARCH AccountID=\"880101\" AccountType=\"M\" Symbol=\"\" Exchange=\"\" Push=\"0\" />",
  };
  for (const char* request : requests) {
    const XmlNode answer = client.ask(QString::fromLatin1(request));
    EXPECT_TRUE(answer.is("ANSWERS")) << request;
    EXPECT_TRUE(answer.firstChild()) << request;
  }
  const XmlNode portfolio = client.ask(u"<CASH_PORTFOLIO AccountID=\"880101\" AccountType=\"M\" Push=\"0\" />"_s);
  EXPECT_GT(portfolio.attr("ClientBP").toDouble(), 1'000'000);
  EXPECT_TRUE(client.ask(u"<NEW_VERSION_GET_INFO AppClass=\"3\" FromVersion=\"2.0.0.69\" />"_s).is("ANSWER"));
}

TEST(PracticeLogon, AClearedGroupOfSettingsHasItsFirstValuesAgain) {
  MarketThread market;
  RawClient client(market);
  client.enter(u"DEMO"_s, u"888888"_s);
  const auto hotkeys = [&] {
    const QString asked = u"<ACCOUNTSETTINGS_LISTSEARCH AccountID=\"880101\" SettingName=\"HV_KEYSTROKE_\" />"_s;
    QStringList values;
    for (const XmlNode& row : client.ask(asked).children()) values << row.attr("SettingValue");
    return values;
  };
  const QStringList first = hotkeys();
  ASSERT_TRUE(first.contains(u"F5,ORDERBUY;F6,ORDERSELL;F8,ORDERCLEAR;F7,TOGGLEBS;"_s));
  for (const char* name : {"HV_KEYSTROKE_ORDERENTRY", "HV_KEYSTROKE_OF_MINE"})
    client.ask(XmlElement("ACCOUNTSETTINGS_UPDATE")
                   .attr("AccountID", "880101")
                   .attr("SettingName", name)
                   .attr("SettingValue", "F5,REFRESH;")
                   .text());
  ASSERT_NE(hotkeys(), first);
  client.ask(u"<ACCOUNTSETTINGS_HV_CLEAR AccountID=\"880101\" Desc=\"KEYSTROKE\" />"_s);
  EXPECT_EQ(hotkeys(), first);
}

TEST(PracticeLogon, SettingsAreKeptBetweenRuns) {
  MarketThread market;
  const QString value = u"10,10,400,300;0;<&\">"_s;
  const auto set = [](const char* name, const QString& to) {
    return XmlElement("ACCOUNTSETTINGS_UPDATE")
               .attr("AccountID", "880101")
               .attr("SettingName", name)
               .attr("SettingValue", to)
               .text() +
           u"\r\n"_s;
  };
  {
    RawClient client(market);
    client.enter(u"DEMO"_s, u"888888"_s);
    client.ask(set("HV_POS_A", value) + set("HV_POS_B", u"b"_s));
  }
  market.restart();
  RawClient client(market);
  client.enter(u"DEMO"_s, u"888888"_s);
  client.ask(set("HV_POS_B", u"b"_s));
  QStringList values;
  for (const XmlNode& row :
       client.ask(u"<ACCOUNTSETTINGS_LISTSEARCH AccountID=\"880101\" SettingName=\"HV_POS_\" />"_s).children()) {
    values.append(row.attr("SettingValue"));
  }
  EXPECT_EQ(values, (QStringList{value, u"b"_s}));
  EXPECT_TRUE(client.ask(u"<ACCOUNTSETTINGS_LISTSEARCH AccountID=\"880109\" SettingName=\"HV_\" />"_s).is("ERRORS"))
      << "somebody else's settings";
}

TEST(PracticeLogon, ComingHolidaysAreToldOncePerDayWhenThatIsWanted) {
  MarketThread market;
  market.run([](PracticeMarket& m) {
    m.tellsOfHolidays = true;
    m.calendar.goTo(u"ZoneA"_s, QDate(2026, 12, 23));
  });
  RawClient client(market);
  client.enter(u"DEMO"_s, u"888888"_s);
  const auto days = [&] {
    QStringList found;
    for (const XmlNode& day : client.ask(XmlElement("EXCHANGE_CALENDARSTATUS_LIST")).children()) {
      if (day.attr("Exchange") != u"HKG") continue;
      found.append(day.attr("Date").left(8) + day.attr("IsTradeDate") + day.attr("IsHalfDay") +
                   day.attr("NeedNotifiy"));
    }
    return found;
  };
  EXPECT_EQ(days(), (QStringList{u"20261224YYY"_s, u"20261225NNY"_s}));
  client.ask(XmlElement("ACCOUNTSETTINGS_CALENDAR_SKIPNOTIFY").attr("AccountID", client.account).attr("Zone", "ZoneA"));
  EXPECT_EQ(days(), (QStringList{u"20261224YYN"_s, u"20261225NNN"_s}));
  market.run([](PracticeMarket& m) { m.calendar.goTo(u"ZoneA"_s, QDate(2026, 12, 25)); });
  EXPECT_EQ(days(), (QStringList{u"20261231YYY"_s, u"20270101NNY"_s})) << "not the holiday itself, on which it trades";
}
