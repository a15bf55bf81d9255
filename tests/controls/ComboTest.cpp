#include <gtest/gtest.h>

#include <QApplication>
#include <QLineEdit>
#include <QTest>

#include "controls/combo/CComboBoxExt.h"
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
