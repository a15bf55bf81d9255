#include "platform/windows/Hand.h"

#include <gtest/gtest.h>

#include <QDialog>
#include <QLineEdit>
#include <QTest>

#include "platform/windows/Application.h"
#include "tests/support/Hands.h"

using namespace platform;
using namespace std::chrono_literals;

namespace {

struct HandTest : testing::Test {
  HandTest() {
    hand.forget();
    for (QWidget* window : std::initializer_list<QWidget*>{&list, &pad}) window->show();
    list.setGeometry(0, 0, 100, 100);
    pad.setGeometry(200, 0, 100, 100);
    QObject::connect(&hand, &Hand::left, &list, [this] { ++left; });
  }
  static void click(const QWidget& window) {
    QCursor::setPos(window.geometry().center());
    hands::click(window.geometry().center());
  }

  TestClock clock;
  Hand& hand = Application::hand();
  QWidget list;
  QLineEdit pad;
  int left = 0;
};

}  // namespace

TEST_F(HandTest, IsInTheWindowOfTheLastKeyOrClickUntilItHasRested) {
  EXPECT_FALSE(hand.isAt(list));
  click(list);
  clock.advance(1900ms);
  EXPECT_TRUE(hand.isAt(list));
  EXPECT_FALSE(hand.isAt(pad));
  click(list);
  clock.advance(1900ms);
  EXPECT_TRUE(hand.isAt(list));
  left = 0;
  clock.advance(100ms);
  EXPECT_EQ(left, 1);
  EXPECT_FALSE(hand.isAt(list));
  EXPECT_TRUE(hand.wasLastAt(list));

  click(list);
  pad.activateWindow();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&pad));
  EXPECT_TRUE(hand.isAt(list)) << "a window that comes up takes the keyboard, but not the hand";
  left = 0;
  hands::type("1");
  EXPECT_EQ(left, 1);
  EXPECT_TRUE(hand.isAt(pad));
  EXPECT_FALSE(hand.isAt(list)) << "though the mouse still lies on it";
}

TEST_F(HandTest, GoesOnWithItsWorkAfterAQuestion) {
  click(list);
  QDialog question(&list);
  question.setGeometry(200, 0, 100, 100);
  question.open();
  left = 0;
  clock.advance(10s);
  click(question);
  EXPECT_TRUE(hand.isAt(list));
  question.close();
  EXPECT_TRUE(hand.isAt(list));
  EXPECT_FALSE(hand.isAt(pad)) << "the mouse only lies there";
  clock.advance(2s);
  EXPECT_FALSE(hand.isAt(list) || hand.isAt(pad));
}
