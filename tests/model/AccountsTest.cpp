// What pushes and answers change about the client's accounts after the load.
#include "ModelTest.h"
#include "platform/Clock.h"

class AccountsTest : public ModelTest {
 protected:
  AccountsTest() {
    load();
    host.told.clear();
  }
};

TEST_F(AccountsTest, EachZoneHasItsOwnSignForPriceAlerts) {
  const auto alert = [](const char* api, const char* exchange, const char* status) {
    return QStringLiteral(
               "<ANSWER API='%1' AccountID='H1' Exchange='%2' Symbol='S' SeqNo='1' Status='%3' Price='5'"
               " TriggeredDateTime='20261228100000'/>")
        .arg(api, exchange, status)
        .toUtf8();
  };
  push(alert("PUSH_TRIGGER_PX_TRIGGERED", "HKG", "1"));
  EXPECT_EQ(host.told, QStringList("alerts HK pending"));
  EXPECT_EQ(model.accounts.GetTriggerPrice("H1", "HKG", "S", 1)->Price, 5) << "one that was not known yet";

  host.told.clear();
  push(alert("PUSH_TRIGGER_PX_TRIGGERED", "USEX", "1"));
  push(alert("PUSH_TRIGGER_PX_ACK", "HKG", "2"));
  EXPECT_EQ(host.told, QStringList({"alerts global pending", "alerts HK none", "alerts global pending"}));

  host.told.clear();
  file("ACCOUNTTRIGGERPRICE_DELETE", "<ANSWER AccountID='H1' Exchange='USEX' Symbol='other' SeqNo='1'/>");
  EXPECT_TRUE(host.told.isEmpty());
  file("ACCOUNTTRIGGERPRICE_DELETE", "<ANSWER AccountID='H1' Exchange='USEX' Symbol='S' SeqNo='1'/>");
  EXPECT_EQ(host.told, QStringList({"alerts HK none", "alerts global none"}));
  EXPECT_EQ(model.accounts.GetTriggerPrice("H1", "USEX", "S", 1), nullptr);

  host.told.clear();
  file("ACCOUNTTRIGGERPRICE_INSERT", "<ANSWER AccountID='H1' Exchange='HKG' Symbol='T' SeqNo='2' Status='0'/>");
  EXPECT_TRUE(model.accounts.GetTriggerPrice("H1", "HKG", "T", 2));
  EXPECT_TRUE(host.told.isEmpty());
}

TEST_F(AccountsTest, PushesRefillOnlyWhatIsHeld) {
  const CAccount* ann = model.accounts.GetAccount("H1");
  push("<ANSWER API='PUSH_MSR_ACCOUNT' AccountID='H1' AccountName='Anna'/>");
  push("<ANSWER API='PUSH_MSR_ACCOUNT' AccountID='H9' AccountName='Eve'/>");
  EXPECT_EQ(ann->AccountName, "Anna");
  EXPECT_EQ(ann->UserLevel, 2) << "the push does not say";
  EXPECT_EQ(model.accounts.GetAccount("H9"), nullptr);

  push("<ANSWER API='PUSH_MSR_ACCOUNTTYPE' AccountID='G1' AccountType='MG' AccountTypeStatus='2'/>");
  EXPECT_EQ(model.accounts.GetTradingAccountType("ZoneB"), nullptr) << "closed";
  push("<ANSWER API='PUSH_MST_CHG' TBL='AccountTypeRestriction' K1='H1' K2='M' V1='NNNNNY'/>");
  EXPECT_TRUE(model.accounts.GetAccountType("H1", "M")->IsCbbcFlagSet());

  push("<ANSWER API='PUSH_ACCOUNTSERVICE_UPDATE' AccountID='H1' AccountType='M' ServiceID='S2' StatusFlag='Y'/>");
  push("<ANSWER API='PUSH_ACCOUNTSERVICE_UPDATE' AccountID='H1' AccountType='M' ServiceID='S7' StatusFlag='Y'/>");
  EXPECT_EQ(host.told, QStringList("service offered"));

  push("<ANSWER API='PUSH_CLNT_GREY_MKT_DELETE' GMBrk='P'/>");
  EXPECT_EQ(model.accounts.GetClientGreyMarket("P"), nullptr);
  push("<ANSWER API='PUSH_CLNT_GREY_MKT_INSERT' GMBrk='P' Blocked='N'/>");
  EXPECT_FALSE(model.accounts.GetClientGreyMarket("P")->Blocked);
}

TEST_F(AccountsTest, BalancesBelongToTheChosenAccounts) {
  push("<ANSWER API='PUSH_CSH_BAL' AccountID='H1' AccountType='M' Currency='CNY' MTDInterest='0.5'/>");
  push("<ANSWER API='PUSH_CSH_BAL' AccountID='H9' AccountType='M' Currency='CNY' MTDInterest='0.5'/>");
  EXPECT_EQ(model.balances.CountCashBalances("H1", "M"), 2);
  EXPECT_EQ(model.balances.CountCashBalances("H9", "M"), 0);
  push("<ANSWER API='PUSH_CSH_ALL' AccountID='H1' AccountType='M' CashBP='1'/>");
  EXPECT_EQ(model.balances.GetPortfolio("H1", "M")->CashBP, 1);
  push("<ANSWER API='PUSH_INS_BAL' AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00700' OnHand='5'/>");
  EXPECT_EQ(model.balances.GetInstrumentBalance("H1", "M", "HKG", "00700")->OnHand, 5);
  EXPECT_EQ(model.balances.GetInstrumentBalance("H1", "M", "00700", "HKG"), nullptr);
}

// The server reports from several places at once: an order may be filled while an answer is on its way.
TEST_F(AccountsTest, AnAnswerTakesNothingBackThatWasPushedSinceItWasAskedFor) {
  platform::TestClock clock;
  const auto shown = [&] {
    return std::tuple(model.balances.GetInstrumentBalance("H1", "M", "HKG", "00005")->Ledger,
                      (*model.balances.GetCashBalances().begin()).Ledger,
                      model.balances.GetPortfolio("H1", "M")->Ledger);
  };
  gate.answers["INSTRUMENTBALANCE_LISTSEARCH"] =
      "<ANSWERS><ROW AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00005' Ledger='800'/></ANSWERS>";
  gate.answers["CASHBALANCE_LISTSEARCH"] =
      "<ANSWERS><ROW AccountID='H1' AccountType='M' Currency='HKD' Ledger='10'/></ANSWERS>";
  gate.answers["CASH_PORTFOLIO"] = "<ANSWER AccountID='H1' AccountType='M' Ledger='10'/>";
  const auto refresh = [&] {
    clock.advance(std::chrono::seconds(1));
    model.balances.RequestInstrumentBalances("H1", "M");
    model.balances.RequestCashBalances("H1", "M");
    model.balances.RequestPortfolio("H1", "M");
    clock.advance(std::chrono::seconds(1));
  };
  refresh();
  push("<ANSWER API='PUSH_INS_BAL' AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00005' Ledger='300'/>");
  push("<ANSWER API='PUSH_CSH_BAL' AccountID='H1' AccountType='M' Currency='HKD' Ledger='60'/>");
  push("<ANSWER API='PUSH_CSH_ALL' AccountID='H1' AccountType='M' Ledger='60'/>");
  answerAll();
  EXPECT_EQ(shown(), std::tuple(300, 60, 60));
  const platform::Turn byItself(platform::Turn::Others);  // as when another push has led to it
  refresh();
  answerAll();
  EXPECT_EQ(shown(), std::tuple(800, 10, 10)) << "asked for after the push";
}

TEST_F(AccountsTest, ReferenceDataFollowTheBrokerage) {
  const auto sentFor = [&](const QByteArray& change) {
    const auto before = gate.requests.size();
    push("<ANSWER API='PUSH_MST_" + change + "/>");
    return sentSince(before).join(u'|');
  };
  EXPECT_EQ(sentFor("CHG' TBL='Symbol' K1='HKG' K2='00005'"),
            "<SYMBOL_LISTSINGLE Symbol=\"00005\" Exchange=\"HKG\" />");
  EXPECT_EQ(sentFor("CHG' TBL='AccountRestriction' K1='H1'"), "<ACCOUNT_LISTSINGLE AccountID=\"H1\" />");
  EXPECT_EQ(sentFor("CHG' TBL='AccountRestriction' K1='H9'"), "");
  EXPECT_EQ(sentFor("CHG' TBL='Fees' K1='COM'"), "<FEES_LISTSINGLE FeeID=\"COM\" />");
  EXPECT_EQ(sentFor("DEL' TBL='Fees' K1='COM'") + sentFor("CHG' TBL='Unheard'"), "");
  EXPECT_TRUE(model.system.GetFee("COM"));

  sentFor("CHG' TBL='GeneralSettings' K1='HV_Flags' K2='SYSTEM' V1='YSP'");
  sentFor("CHG' TBL='GeneralSettings' K1='Other' K2='SYSTEM' V1='1'");
  EXPECT_EQ(model.system.GetSystemSettingValue("HV_Flags"), "YSP");
  EXPECT_EQ(model.system.GetSystemSetting("Other"), nullptr);

  sentFor("DEL' TBL='ErrorLib' K1='1'");
  EXPECT_EQ(model.system.FormatErrorText("limit 5", 0), "limit 5");
  sentFor("DEL' TBL='GreyMktBroker' K1='Q'");
  EXPECT_EQ(model.system.GetGreyMarketBrokers().size(), 1u);
  sentFor("CHG' TBL='GreyMktAuthorized' K1='P' K2='1' K3='AE1'");
  sentFor("DEL' TBL='GreyMktAuthorized' K1='P' K2='0' K3='H1'");
  EXPECT_TRUE(model.system.IsGreyMarketAuthorized("P", "H1", "AE1"));
  EXPECT_FALSE(model.system.IsGreyMarketAuthorized("P", "H1", "AE2")) << "the right is revoked";

  sentFor("CHG' TBL='SymbolAlias' K1='S' K2='HKG' K3='00005' K4='EQTY' V1='00005'");
  EXPECT_FALSE(model.symbols.HasSymbolAlias("HKG", "00005", "EQTY")) << "called by its own code";
  sentFor("CHG' TBL='SymbolAlias' K1='S' K2='HKG' K3='00005' K4='EQTY' V1='HSBC'");
  EXPECT_TRUE(model.symbols.HasSymbolAlias("HKG", "00005", "EQTY"));

  push("<ANSWER API='PUSH_EXG_STATUS' Exchange='HKG' Description='TRADE' Status='2' Date='20261229'/>");
  push("<ANSWER API='PUSH_EXG_STATUS' Exchange='HKG' Description='ORDER' Status='2'/>");
  EXPECT_EQ(model.system.GetExchangeStatus("HKG", "TRADE")->Status, "2");
  EXPECT_EQ(model.system.GetExchangeStatus("HKG", "ORDER"), nullptr);
}

TEST_F(AccountsTest, FeaturesDependOnEditionAndAccount) {
  const struct {
    const char* flags;
    bool special;
    const char* first;  // for the editions 0 to 3
    const char* second;
  } cases[] = {{"NS", false, "_xx_", "____"}, {"NS", true, "____", "____"},   {"YS", true, "_xx_", "____"},
               {"YL", false, "xxx_", "____"}, {"YLP", false, "xxx_", "__x_"}, {"NQP", false, "____", "__x_"},
               {"", false, "____", "____"}};
  for (const auto& c : cases) {
    file("GENERALSETTINGS_LISTSINGLE", QByteArray("<ANSWER SettingName='HV_Flags' SettingCategory='SYSTEM'"
                                                  " SettingValue='") +
                                           c.flags + "'/>");
    QString first, second;
    for (int edition = 0; edition < 4; ++edition) {
      first += model.system.CheckHvFlags(c.special, edition) ? u'x' : u'_';
      second += model.system.CheckHvFlags2(c.special, edition) ? u'x' : u'_';
    }
    EXPECT_EQ(first, c.first) << c.flags << c.special;
    EXPECT_EQ(second, c.second) << c.flags << c.special;
  }
}

TEST_F(AccountsTest, ANoticeInAnUnknownLanguageLeavesTheEnglishOneAlone) {
  file("NOTICEDETAIL_LISTBYUNVIEWED",
       "<ANSWERS><ROW NoticeID='1' LanguageCode='en_US' Title='Closed'/>"
       "<ROW NoticeID='1' LanguageCode='fr_FR' Title='Ferme'/></ANSWERS>");
  ASSERT_EQ(model.system.Notices.records().size(), 2u);
  EXPECT_EQ(model.system.Notices.records().front()->Title, "Closed");
  file("NOTICEDETAIL_LISTBYUNVIEWED", "<ERROR ErrNo='1'/>");
  EXPECT_TRUE(model.system.Notices.records().empty());
}
