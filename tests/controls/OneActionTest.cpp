#include <gtest/gtest.h>

#include <QDialog>
#include <QPushButton>
#include <QTest>
#include <QVBoxLayout>

namespace {

class OneActionTest : public testing::Test {
 protected:
  OneActionTest() {
    auto* box = new QVBoxLayout(&dialog);
    box->addWidget(button);
    button->setDefault(true);
    QObject::connect(button, &QPushButton::clicked, [this] { ++clicks; });
    dialog.show();
  }

  QDialog dialog;
  QPushButton* button = new QPushButton;
  int clicks = 0;
};

TEST_F(OneActionTest, ADoubleClickIsOneClick) {
  QTest::mouseDClick(dialog.window()->windowHandle(), Qt::LeftButton, {}, button->geometry().center());
  EXPECT_EQ(clicks, 1);
  QTest::mouseClick(button, Qt::LeftButton);
  EXPECT_EQ(clicks, 2);
}

TEST_F(OneActionTest, EnterHeldDownIsOneClick) {
  for (const bool repeats : {false, true, true}) {
    QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, {}, {}, repeats);
    QCoreApplication::sendEvent(dialog.windowHandle(), &enter);
  }
  EXPECT_EQ(clicks, 1);
}

}  // namespace
