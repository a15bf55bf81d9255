// The tabs above a list. A tab may carry a count that wants to be seen: while it has one, its text is red.
//
//   tabs.addTab(GetText(400057));
//   tabs.SetItemCount(5, alerts);
//   connect(&tabs, &CEnTabCtrl::chosen, this, [this](int tab) { filter(tab); });
#pragma once

#include <QTabBar>

class CEnTabCtrl : public QTabBar {
  Q_OBJECT
 public:
  explicit CEnTabCtrl(QWidget* parent = nullptr);

  void SetItemCount(int tab, int count);
  int GetItemCount(int tab) const { return tabData(tab).toInt(); }

 signals:
  // Another tab, by the user. `currentChanged` also tells what the program does.
  void chosen(int tab);

 protected:
  bool event(QEvent* event) override;
};
