#include "shell/app/CommandLineSwitches.h"

#include <gtest/gtest.h>

TEST(CommandLineSwitches, NumbersCountOnlyWhenTheyAreWhole) {
  const struct {
    const char* argument;
    int quotes, retryDelay;
  } cases[] = {{"", 2, 0},          {"-qt4", 4, 0},      {"-QT0", 2, 0},     {"-QTx", 2, 0},   {"-QT4x", 2, 0},
               {"-PORD500", 2, 500}, {"-pord50", 2, 100}, {"-PORDx", 2, 100}, {"-PORD", 2, 100}, {"-PORD-1", 2, 100}};
  for (const auto& c : cases) {
    const auto switches = CommandLineSwitches::parse({c.argument});
    EXPECT_EQ(switches.m_nMiniQuoteSlots, c.quotes) << c.argument;
    EXPECT_EQ(switches.m_nOrderRetryDelay, c.retryDelay) << c.argument;
  }
}

TEST(CommandLineSwitches, WordsCountWholeAndInAnyCase) {
  const auto all = CommandLineSwitches::parse({"-ss", "/rep -noprecrd", "-Alg", "-odd", "-u", "-l", "-upload"});
  EXPECT_TRUE(all.m_bFastActionGuard && all.m_bSilentPadErrors && all.m_bReplaceUpdate && all.m_bNoPreCreditCheck &&
              all.m_bAllowAlgoModify && all.m_bOddLotExtended && all.appliesUpdate && all.m_bLogging &&
              all.m_bOrderUpload);
  EXPECT_EQ(all.lasting, QStringList({"-SS", "-NOPRECRD", "-ALG", "-ODD", "-L", "-UPLOAD"}));
  const auto joined = CommandLineSwitches::parse({"-ss-u", "--l"});
  EXPECT_FALSE(joined.m_bFastActionGuard || joined.appliesUpdate || joined.m_bLogging);
  EXPECT_TRUE(CommandLineSwitches::parse({"/uncleaned"}).forgetsSettings);
  EXPECT_FALSE(all.forgetsSettings);
}
