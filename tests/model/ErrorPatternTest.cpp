#include <gtest/gtest.h>

#include <QElapsedTimer>

#include "model/storages/ErrorPattern.h"

TEST(ErrorPattern, FindsItsGroupsInsideTheMessage) {
  ErrorPattern pattern("limit (\\d+) of (\\w+)?");
  EXPECT_EQ(pattern.match("Over limit 500 of !"), QStringList({"500", ""}));
  EXPECT_EQ(pattern.match("over LIMIT 500 of A"), std::nullopt);
  EXPECT_EQ(ErrorPattern("x").match("axb"), QStringList());
}

TEST(ErrorPattern, NeverHangsAndNeverMatchesWhenItCannotBeUsed) {
  const QString evil = QString(4000, 'a') + '!';
  for (const char* expression : {"(a+)+$", "(a|aa)+$", "(a*)*b", "(.*)*(.*)*(.*)*x", "(", "a{2,1}", "[z-a]"}) {
    QElapsedTimer timer;
    timer.start();
    ErrorPattern pattern(expression);
    for (int time = 0; time < 100; ++time) EXPECT_EQ(pattern.match(evil), std::nullopt) << expression;
    EXPECT_LT(timer.elapsed(), 1000) << expression;
  }
}
