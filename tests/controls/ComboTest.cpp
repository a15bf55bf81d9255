#include <gtest/gtest.h>

#include <QAbstractItemView>
#include <QApplication>
#include <QLineEdit>
#include <QTest>

#include "controls/combo/CComboBoxExt.h"
#include "controls/combo/ListSearch.h"
#include "controls/tab/CEnTabCtrl.h"

namespace {

std::string shown(const CComboBoxExt& box) {
  QStringList items;
  for (int i = 0; i < box.count(); ++i) items << box.itemText(i);
  return items.join(' ').toStdString();
}

}  // namespace

TEST(CComboBoxExt, KeepsASecondTextForEachItem) {
  CComboBoxExt box;
  QTest::keyClicks(box.lineEdit(), "hk");
  EXPECT_EQ(box.AddItem("ABC", "Alpha Beta Corp"), 0);
  EXPECT_EQ(box.AddItem("XYZ", "Xylo CORP"), 1);
  EXPECT_EQ(box.InsertItem(1, "MID", "Corp"), 1);
  EXPECT_EQ(box.currentText(), "HK");  // filling the list leaves what was typed
  EXPECT_EQ(box.currentIndex(), -1);
  EXPECT_EQ(shown(box), "ABC MID XYZ");

  EXPECT_EQ(box.GetItemTip(2), "Xylo CORP");
  EXPECT_EQ(box.GetItemValue(0), -1);
  EXPECT_EQ(box.GetItemTip(7), QString());
  EXPECT_EQ(box.GetItemValue(7), -1);
  EXPECT_EQ(box.FindTipContaining(0, "corp"), 1);
  EXPECT_EQ(box.FindTipExact(-1, "corp"), 1);
  EXPECT_EQ(box.FindTipExact(1, "corp"), -1);
  EXPECT_EQ(box.SelectTipContaining(-1, "xylo"), 2);
  EXPECT_EQ(box.currentText(), "XYZ");
}

TEST(CComboBoxExt, HiddenItemsComeBackWhenTheListCloses) {
  CComboBoxExt box;
  for (const char* item : {"A", "B", "C"}) box.AddItem(item, QString(item) + "-tip");
  box.SetItemValue(0, 42);
  box.HideItem(0);
  EXPECT_EQ(shown(box), "B C");
  box.show();
  box.showPopup();
  box.hidePopup();
  EXPECT_EQ(shown(box), "B C A");
  EXPECT_EQ(box.GetItemTip(2), "A-tip");
  EXPECT_EQ(box.GetItemValue(2), 42);

  box.HideItem(0);
  box.clear();
  box.hidePopup();
  EXPECT_EQ(shown(box), "");
}

TEST(ListSearch, MarksWhatBeginsWithAllThatWasTypedSinceTheListOpened) {
  const QStringList strikes{"", "145.00", "150.00", "200.00", "215.00", "1,220.00", "1,250.00"};
  const QStringList months{"", "2027-01-15", "2027-04-16"}, sides{"", "B", "S"}, types{"SLO", "MIDPX", "MO", "SMO"};
  const QStringList conditions{"Send Now", "Send if price >=", "Send if price <="};
  constexpr char kBack = '\b';
  const struct {
    QStringList entries;
    QByteArray typed;
    const char* marked;
  } cases[] = {{strikes, "215", "215.00"},
               {strikes, "2", "200.00"},
               {strikes, "240", ""},
               {strikes, "1250", "1,250.00"},
               {strikes, "1,25", "1,250.00"},
               {strikes, "16\b5", "150.00"},
               {months, "2027-04", "2027-04-16"},
               {months, "2027-4", ""},
               {months, "202704", "2027-04-16"},
               {conditions, "send if", "Send if price >="},
               {conditions, "send if price <=", "Send if price <="},
               {sides, "sb", "B"},
               {sides, "bs", "S"},
               {types, "mo", "MO"},
               {types, "smo", "SMO"},
               {types, "l", nullptr},
               {strikes, "1\b", "200.00"}};
  for (const auto& c : cases) {
    QComboBox list;
    list.addItems(c.entries);
    list.setCurrentIndex(c.entries.indexOf("200.00"));
    ListSearch::of(list);
    list.show();
    list.showPopup();
    for (const char key : c.typed)
      key == kBack ? QTest::keyClick(list.view(), Qt::Key_Backspace) : QTest::keyClick(list.view(), key);
    const QModelIndexList marked = list.view()->selectionModel()->selectedIndexes();
    EXPECT_EQ(marked.isEmpty() ? QString() : marked.front().data().toString(), c.marked) << c.typed.constData();
    EXPECT_EQ(marked.isEmpty(), !c.marked) << c.typed.constData();
    list.hidePopup();
  }
}

TEST(ListSearch, AClosedListChoosesWhatBeginsWithAllThatWasTypedSinceItsLastOtherChoice) {
  QComboBox list;
  list.addItems({"PL", "SLO", "MIDPX", "MO", "SMO", "Send if >=", "Send if <="});
  ListSearch::of(list);
  QStringList heard;
  QObject::connect(&list, &QComboBox::activated, [&](int row) { heard << list.itemText(row); });
  list.show();
  list.activateWindow();
  const struct {
    QByteArray typed;
    const char* chosen;
  } cases[] = {{"mo", "MO"},    {"smo", "SMO"}, {"sp", "PL"},
               {"slmo", "MO"},  {"mx", "PL"},   {"x", "PL"},
               {"mi\bo", "MO"}, {"s\b", "PL"},  {"send if <=", "Send if <="}};
  for (const auto& c : cases) {
    list.setCurrentText("SLO");
    QTest::keyClick(&list, Qt::Key_Up);
    for (const char key : c.typed)
      key == '\b' ? QTest::keyClick(&list, Qt::Key_Backspace) : QTest::keyClick(&list, key);
    EXPECT_EQ(list.currentText(), c.chosen) << c.typed.constData();
    EXPECT_EQ(heard.last(), c.chosen) << "its owner knows";
  }
}

// Escape cancelled an order to which it was bound, and a filter lost the value that was typed after Enter.
TEST(ListSearch, AKeyThatClosesTheListReachesNothingElseButEnterLeadsOnFromIt) {
  struct Form : QWidget {
    QStringList heard;
    void keyPressEvent(QKeyEvent* key) override { heard << QKeySequence(key->key()).toString(); }
  } form;
  QComboBox list(&form);
  QLineEdit opened(&form);
  list.addItems({"Price", "Quantity"});
  ListSearch::of(list);
  form.show();
  form.activateWindow();
  QApplication::processEvents();  // only then it is active
  const auto closeBy = [&](Qt::Key key) {
    list.setFocus();
    QTest::keyClick(form.windowHandle(), Qt::Key_F4);
    QWindow* open = list.view()->window()->windowHandle();
    for (const Qt::Key each : {Qt::Key_Down, key}) QTest::keyClick(open, each);
    EXPECT_FALSE(list.view()->isVisible());
    return std::exchange(form.heard, {});
  };
  EXPECT_EQ(closeBy(Qt::Key_Escape), QStringList());
  EXPECT_EQ(list.currentText(), "Price");
  EXPECT_EQ(closeBy(Qt::Key_F4), QStringList());  // Qt 6.8 chooses by it, Qt 6.4 does not
  list.setCurrentText("Price");
  EXPECT_EQ(closeBy(Qt::Key_Return), QStringList("Return"));
  EXPECT_EQ(list.currentText(), "Quantity");
  QObject::connect(&list, &QComboBox::activated, &opened, qOverload<>(&QWidget::setFocus));
  EXPECT_EQ(closeBy(Qt::Key_Return), QStringList()) << "the choice has led on already";
}

TEST(CEnTabCtrl, TellsOnlyWhatTheUserChooses) {
  CEnTabCtrl tabs;
  for (const char* tab : {"Whole", "Queue", "Alert"}) tabs.addTab(tab);
  std::vector<int> heard;
  QObject::connect(&tabs, &CEnTabCtrl::chosen, [&](int tab) { heard.push_back(tab); });
  tabs.show();
  tabs.setCurrentIndex(1);
  QTest::mouseClick(&tabs, Qt::LeftButton, {}, tabs.tabRect(1).center());
  QTest::mouseClick(&tabs, Qt::LeftButton, {}, tabs.tabRect(2).center());
  QTest::keyClick(&tabs, Qt::Key_Left);
  EXPECT_EQ(heard, (std::vector{2, 1}));
}
