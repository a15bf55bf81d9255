#include "model/records/AccountRecords.h"

#include <gtest/gtest.h>

namespace {

XmlNode accountRow(const char* attributes) { return XmlNode::parse(QByteArray("<ROW ") + attributes + "/>"); }

TEST(CAccount, KeepsTheFlagsThatOnceWereSet) {
  CAccount account = CAccount::CreateFromXml(accountRow("AccountID='1' AccountNature='4' BusinessNature='NNNYPNNNY'"));
  EXPECT_EQ(account.MaxOrderPartition, 0) << "not the 1 of a new record";
  EXPECT_EQ(account.UserLevel, 2);
  account.UpdateFromXml(accountRow("AccountID='2' BusinessNature='NNNN' AccountName='n'"));
  EXPECT_EQ(account.AccountID, "1");
  EXPECT_EQ(account.AccountName, "n");
  EXPECT_TRUE(account.IsAccountNature4);
  EXPECT_TRUE(account.IsBusinessNatureFlag4);
  EXPECT_TRUE(account.IsBusinessNatureFlag9);
  EXPECT_FALSE(account.IsBusinessNatureFlag10);
  EXPECT_EQ(account.UserLevel, 2) << "the text is too short to tell";
  account.UpdateFromXml(accountRow("BusinessNature='NNNNX'"));
  EXPECT_EQ(account.UserLevel, 0);
}

TEST(CAccount, GivesItsFlagsBackAsTexts) {
  CAccount account = CAccount::CreateFromXml(accountRow("ConfirmationChannel='YN' NotifyType='NYYYY'"));
  EXPECT_EQ(account.GetConfirmationChannelText(), "YNNNN");
  EXPECT_EQ(account.GetNotifyTypeText(), "NYYY");
  account.ConfirmationChannel5 = true;
  EXPECT_EQ(account.GetConfirmationChannelText(), "YNNNY");
}

TEST(CAccountType, ReadsEachProductAtItsPosition) {
  const struct {
    int position;
    bool (CAccountType::*isSet)() const;
  } flags[] = {{5, &CAccountType::IsCbbcFlagSet},
               {6, &CAccountType::IsWarrantFlagSet},
               {7, &CAccountType::IsEtfFlagSet},
               {13, &CAccountType::IsLeveragedFlagSet},
               {15, &CAccountType::IsInlineWarrantFlagSet},
               {18, &CAccountType::IsCryptoFlagSet},
               {19, &CAccountType::IsRestrictionFlag20Set},
               {20, &CAccountType::IsTBondFlagSet}};
  for (const auto& flag : flags) {
    CAccountType type;
    type.Restriction = QString(flag.position, u'N') + u'Y';
    for (const auto& other : flags) EXPECT_EQ((type.*other.isSet)(), &other == &flag) << flag.position;
  }
  const CAccountType type = CAccountType::CreateFromXml(accountRow("StatusFlag='NNNNNNNNNNNNNNY'"));
  EXPECT_TRUE(type.StatusFlag15);
  EXPECT_FALSE(type.StatusFlag17 || type.StatusFlag18);
}

TEST(CAccountTriggerPrice, TakesFromEachPushWhatItCarries) {
  CAccountTriggerPrice alert = CAccountTriggerPrice::CreateFromXml(accountRow("SeqNo='3' Status='0' Price='12.5'"));
  alert.UpdateFromPush("ACCOUNTTRIGGERPRICE_INSERT", accountRow("Status='9' Price='1'"));
  EXPECT_EQ(alert.Status, "0");
  alert.UpdateFromPush("PUSH_TRIGGER_PX_TRIGGERED",
                       accountRow("Status='1' Price='1' TriggeredDateTime='20260102030405'"));
  EXPECT_EQ(alert.Status, "1");
  EXPECT_EQ(alert.Price, 12.5);
  EXPECT_GT(alert.TriggeredDateTime, 0);
  alert.UpdateFromPush("PUSH_TRIGGER_PX_ACK", accountRow("Status='2' AcknowledgedDateTime='20260102030405'"));
  EXPECT_EQ(alert.AcknowledgedDateTime, alert.TriggeredDateTime);
}

TEST(CNorlaAccount, ShowsAnUnknownTypeAsItsCode) {
  CNorlaAccount account;
  account.AccountNo = "123";
  account.AccountType = "9";
  EXPECT_EQ(account.GetAccountTypeText(), "9 (123)");
}

TEST(CAccountService, ShowsNewOnlyWhenNeverFilled) {
  EXPECT_EQ(CAccountService().Status, "0");
  EXPECT_EQ(CAccountService::CreateFromXml(accountRow("ServiceID='1'")).Status, "");
}

}  // namespace
