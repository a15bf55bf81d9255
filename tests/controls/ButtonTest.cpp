#include <gtest/gtest.h>

#include <QApplication>
#include <QContextMenuEvent>
#include <QMouseEvent>
#include <QTest>
#include <QTextDocument>

#include "controls/button/CLinkButton.h"
#include "controls/button/ImageButtons.h"
#include "platform/windows/LastPress.h"

TEST(Buttons, KeepTheFocusWhileAnOrderIsOnItsWay) {
  QWidget pad;
  CButtonToolTip buy(&pad), sell(&pad);
  sell.move(100, 0);
  pad.show();
  pad.activateWindow();
  QApplication::processEvents();  // only then it is
  buy.setFocus();
  buy.setEnabled(false);
  EXPECT_FALSE(sell.hasFocus());
  buy.setEnabled(true);
  EXPECT_TRUE(buy.hasFocus());
}

TEST(Buttons, TwoQuickClicksAreTwoClicksWhereTheButtonSaysSo) {
  CButtonToolTip buy;
  platform::takeDoubleClick(buy);
  int clicks = 0, menus = 0;
  QObject::connect(&buy, &QPushButton::clicked, [&] { ++clicks; });
  QObject::connect(&buy, &CButtonToolTip::menuRequested, [&] { ++menus; });
  for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease, QEvent::MouseButtonDblClick,
                          QEvent::MouseButtonRelease}) {  // what the system makes of them
    QMouseEvent event(type, {5, 5}, buy.mapToGlobal(QPointF(5, 5)), Qt::LeftButton, Qt::LeftButton, {});
    QApplication::sendEvent(&buy, &event);
  }
  EXPECT_EQ(clicks, 2);
  QContextMenuEvent menu(QContextMenuEvent::Mouse, {2, 2}, {2, 2});
  QApplication::sendEvent(&buy, &menu);
  EXPECT_EQ(menus, 1);
}

TEST(Buttons, AMarkFollowsItsOwnerAndNotTheMouse) {
  CLinkButton mark("B", look::kBuy);
  QTest::mouseClick(&mark, Qt::LeftButton);
  EXPECT_FALSE(mark.isChecked());
  mark.setChecked(true);
  EXPECT_EQ(mark.palette().color(QPalette::Active, QPalette::Button), look::kBuy);
  mark.setChecked(false);
  EXPECT_EQ(mark.palette().color(QPalette::Active, QPalette::Button), look::kButton);
}

TEST(Buttons, AWordlessOneIsCalledAsItsTipSaysWithoutMarkUp) {
  COrderBookButton refresh(look::Icon::Refresh);
  refresh.SetToolTipText("<b>Refresh</b>");
  EXPECT_EQ(refresh.accessibleName(), "<b>Refresh</b>");
  QTextDocument tip;
  tip.setHtml(refresh.toolTip());
  EXPECT_EQ(tip.toPlainText(), "<b>Refresh</b>");
  EXPECT_GE(refresh.sizeHint().width(), 24);
}
