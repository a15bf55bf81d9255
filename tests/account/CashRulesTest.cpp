#include "account/cash/CashRules.h"

#include "account/CashFixture.h"
#include "account/information/AccountFacts.h"

using namespace Qt::StringLiterals;

namespace {

using CashRulesTest = CashFixture;

TEST_F(CashRulesTest, ACutOffTimeReadsAsInTheUsersLanguage) {
  const std::tuple<const char*, int, const char*> cases[] = {
      {"16:00", 0, "04:00 PM"},  {"09:30:00", 0, "09:30 AM"}, {"00:05", 0, "12:05 AM"},    {"16:00", 1, "下午4時"},
      {"12:00", 1, "下午12時"}, {"00:05", 1, "上午12時5分"}, {"16:30", 2, "下午4时30分"}, {"soon", 1, "soon"}};
  for (const auto& [time, language, expected] : cases) {
    app.m_pLogonInfo->Language = language;
    EXPECT_EQ(cutOffText(time, language).toStdString(), expected);
  }
}

TEST_F(CashRulesTest, OnlyACashAccountInHongKongHidesItsDebt) {
  const XmlNode answer = XmlNode::parse("<ANSWER MaxWitdraw='-5' AWA='-7' MWA='-1'/>"_ba);
  EXPECT_EQ(readWithdrawable(answer, false, Zone::HongKong).cash, 0);
  EXPECT_EQ(readWithdrawable(answer, false, Zone::Global).cash, -5);
  EXPECT_EQ(readWithdrawable(answer, true, Zone::HongKong).cash, -7);
  EXPECT_EQ(readWithdrawable(answer, true, Zone::HongKong).onMargin, 0);
}

TEST_F(CashRulesTest, BankAccountsAreMasked) {
  const std::pair<const char*, const char*> cases[] = {{"123456", "123456"},
                                                       {"1234567", "1234567*****"},
                                                       {"123456789012", "1234567*****"},
                                                       {"12345678901234", "1234567*****34"}};
  for (const auto& [number, shown] : cases) EXPECT_EQ(maskedBankAccount(number).toStdString(), shown);
}

}  // namespace
