#include <gtest/gtest.h>

#include <ctime>

#include "model/storages/ErrorPattern.h"

TEST(ErrorPattern, FindsItsGroupsInsideTheMessage) {
  ErrorPattern pattern("limit (\\d+) of (\\w+)?");
  EXPECT_EQ(pattern.match("Over limit 500 of !"), QStringList({"500", ""}));
  EXPECT_EQ(pattern.match("over LIMIT 500 of A"), std::nullopt);
  EXPECT_EQ(ErrorPattern("x").match("axb"), QStringList());
  EXPECT_EQ(ErrorPattern("^b|(c)$").match("ab\nc"), QStringList("c"));
  EXPECT_EQ(ErrorPattern(R"(\u9650\u984d(\d+)\\u0041)").match(R"(超過限額7\u0041)"), QStringList("7"));
}

TEST(ErrorPattern, NeverHangsAndNeverMatchesWhenItCannotBeUsed) {
  const QString evil = QString(990, 'a') + '!';
  for (const char* expression : {"(a+)+$", "(a|aa)+$", "(a*)*b", "(.*)*(.*)*(.*)*x", "(", "a{2,1}", "[z-a]", "a)(a",
                                 "(a|a){15}[bc]", "(*LIMIT_MATCH=4000000000)(a+)+$"}) {
    const std::clock_t start = std::clock();
    ErrorPattern pattern(expression);
    for (int time = 0; time < 100; ++time) EXPECT_EQ(pattern.match(evil), std::nullopt) << expression;
    EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC) << expression;
  }
}
