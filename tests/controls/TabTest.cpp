#include <gtest/gtest.h>

#include <QApplication>
#include <QLineEdit>
#include <QPushButton>
#include <QTest>
#include <QVBoxLayout>

#include "controls/tab/CTabWnd.h"
#include "core/AppMessages.h"
#include "platform/Messages.h"

namespace {

struct Page : QWidget, platform::MessageTarget {
  QStringList& heard;
  Page(const QString& name, QStringList& log) : heard(log) { setObjectName(name); }
  qintptr onMessage(platform::Message& m) override {
    const auto* other = reinterpret_cast<QWidget*>(m.lParam);
    heard << objectName() +
                 (m.id != WM_USER_TAB_PAGE_ACTIVE ? "?"
                  : m.wParam                      ? "+"
                                                  : "-") +
                 (other ? other->objectName() : QString());
    return 0;
  }
};

}  // namespace

TEST(CTabWnd, PagesHearWhoIsShown) {
  QStringList heard;
  CTabWnd tabs;
  for (const char* name : {"A", "B", "C", "D"}) tabs.AddView(new Page(name, heard), name);
  tabs.show();
  EXPECT_EQ(tabs.activePage(), nullptr);
  tabs.SetActiveTab(0);
  EXPECT_EQ(heard.join(' '), "A+ B-A C-A D-A");
  heard.clear();

  auto* bar = tabs.findChild<CEnTabCtrl*>();
  QTest::mouseClick(bar, Qt::LeftButton, {}, bar->tabRect(2).center());
  EXPECT_EQ(heard.join(' '), "A-C B-C C+A D-C");
  EXPECT_TRUE(tabs.activePage()->isVisible());
  EXPECT_TRUE(tabs.activePage()->isEnabled());
  heard.clear();
  QTest::mouseClick(bar, Qt::LeftButton, {}, bar->tabRect(2).center());
  tabs.SetActiveTab(4);
  EXPECT_TRUE(heard.isEmpty());
  tabs.ActivateAllViews();
  tabs.BroadcastRetranslate();
  EXPECT_EQ(heard.join(' '), "A+ B+ C+ D+ A? B? C? D?");
  EXPECT_EQ(bar->currentIndex(), 2);
}

// What is typed after the click would be lost on the tabs.
TEST(CTabWnd, AClickOnATabLeadsTheKeyboardIntoItsPage) {
  CTabWnd tabs;
  for (const char* name : {"Deposit", "Withdraw"}) tabs.AddView(new QLineEdit, name);
  tabs.SetActiveTab(0);
  tabs.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&tabs));
  tabs.activePage()->setFocus();
  auto* bar = tabs.findChild<CEnTabCtrl*>();
  QTest::mouseClick(bar, Qt::LeftButton, {}, bar->tabRect(1).center());
  EXPECT_TRUE(tabs.activePage()->hasFocus());
  bar->setFocus();
  QTest::keyClick(bar, Qt::Key_Left);
  EXPECT_TRUE(bar->hasFocus());
  QTest::mouseClick(bar, Qt::LeftButton, {}, bar->tabRect(1).center());
  EXPECT_TRUE(tabs.activePage()->hasFocus()) << "the tabs had it";
}

// At the button that had the keyboard last, Enter sent a deposit with its old amount.
TEST(CTabWnd, AClickOnATabLeadsToTheFirstFieldOfItsPage) {
  CTabWnd tabs;
  auto* form = new QWidget;
  auto* row = new QVBoxLayout(form);
  auto *amount = new QLineEdit, *list = new QLineEdit;
  auto* confirm = new QPushButton;
  row->addWidget(amount);
  row->addWidget(confirm);
  form->setFocusProxy(amount);
  tabs.AddView(form, "Deposit");
  tabs.AddView(list, "List");
  tabs.SetActiveTab(0);
  tabs.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&tabs));
  confirm->setFocus();
  auto* bar = tabs.findChild<CEnTabCtrl*>();
  for (const int tab : {1, 0}) QTest::mouseClick(bar, Qt::LeftButton, {}, bar->tabRect(tab).center());
  EXPECT_TRUE(amount->hasFocus());
}

TEST(CTabWnd, EveryPageHasRoomAlsoWhileAnotherIsShown) {
  CTabWnd tabs;
  for (const int height : {20, 300}) {
    auto* page = new QWidget;
    (new QVBoxLayout(page))->addSpacing(height);
    tabs.AddView(page, "Page");
  }
  tabs.SetActiveTab(0);
  EXPECT_GT(tabs.minimumSizeHint().height(), 300);
}

TEST(CTabWnd, NamesAreCutAndNeverEmpty) {
  CTabWnd tabs;
  tabs.AddView(new QWidget, "List");
  EXPECT_TRUE(tabs.SetTabText(0, QString(40, 'x')));
  EXPECT_EQ(tabs.findChild<CEnTabCtrl*>()->tabText(0).size(), 31);
  EXPECT_FALSE(tabs.SetTabText(0, {}));
  EXPECT_FALSE(tabs.SetTabText(1, "Other"));
}

TEST(CEnTabCtrl, ACountThatComesOrGrowsMovesNothing) {
  CEnTabCtrl tabs;
  tabs.addTab({});
  const auto widthWith = [&](int count) {
    tabs.SetItemCount(0, count);
    tabs.setTabText(0, "Alert" + CEnTabCtrl::countText(count));
    return tabs.sizeHint().width();
  };
  const int width = widthWith(0);
  for (const int count : {1, 9, 10, 88}) EXPECT_EQ(widthWith(count), width) << count;
}
