#include "platform/windows/ReadersPause.h"

#include <gtest/gtest.h>

#include <QAccessible>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QTest>
#include <QVBoxLayout>

#include "platform/UsersTurn.h"

namespace {

QAccessible::UpdateHandler handler = nullptr;
std::vector<const QObject*> told;  // to screen readers

}  // namespace

// Stand in the places of Qt's own: off the screen, Qt tells nobody.
QAccessible::UpdateHandler QAccessible::installUpdateHandler(UpdateHandler next) {
  return std::exchange(handler, next);
}
void QAccessible::updateAccessibility(QAccessibleEvent* event) {
  handler ? handler(event) : told.push_back(event->object());
}

// After a reconnect, the windows are filled again. Orca was silent for seconds, and an order went out unheard.
TEST(ReadersPause, ReadersHearOfNoWordsThatAreSetAgainNorOfTextBehindTheKeyboard) {
  QWidget window;
  auto* column = new QVBoxLayout(&window);
  auto *typed = new QLineEdit, *behind = new QLineEdit;
  auto* exchange = new QComboBox;
  auto* price = new QLabel;
  for (QWidget* part : std::initializer_list<QWidget*>{typed, behind, exchange, price}) column->addWidget(part);
  const auto fill = [&](const char* entry, const char* text) {
    const platform::Turn byItself(platform::Turn::Others);
    exchange->clear();
    exchange->addItems({entry, "SSE"});
    price->clear();
    price->setText(text);
    price->setAccessibleDescription("HKD");
    behind->clear();
    behind->setText(text);
    told.clear();
    QTest::qWait(1);
  };
  window.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&window));
  typed->setFocus();
  { const platform::ReadersPause pause; }
  fill("HKG", "419.2");
  EXPECT_TRUE(told.empty()) << "while it lasts";
  QTest::qWait(1100);
  EXPECT_EQ(told, std::vector<const QObject*>{typed}) << "where the keyboard is";

  fill("HKG", "419.2");
  EXPECT_TRUE(told.empty());
  fill("USEX", "419.4");
  EXPECT_EQ(told, (std::vector<const QObject*>{exchange, price}));
  typed->setText("7");
  EXPECT_EQ(told.back(), typed);

  const platform::Turn byItself(platform::Turn::Others);
  QAccessibleEvent entry(exchange, QAccessible::Focus);  // as a menu tells of its entry, without the keyboard
  QAccessible::updateAccessibility(&entry);
  EXPECT_EQ(told.back(), exchange);
}
