// The tabs above a list. A tab may show a count behind its name, and always has room for one: a count that appears must
// not move the tab that the user is about to click on. The tab of the alerts is red while it has a count.
//
//   tabs.SetItemCount(CEnTabCtrl::kAlertTab, alerts);
//   tabs.setTabText(CEnTabCtrl::kAlertTab, textOf(Text::AlertTab) + CEnTabCtrl::countText(alerts));
//   connect(&tabs, &CEnTabCtrl::chosen, this, [this](int tab) { filter(tab); });
#pragma once

#include <QTabBar>

class CEnTabCtrl : public QTabBar {
  Q_OBJECT
 public:
  static constexpr int kAlertTab = 5;

  explicit CEnTabCtrl(QWidget* parent = nullptr);

  void setAlertTab(int tab) { alertTab_ = tab; }  // instead of kAlertTab
  void SetItemCount(int tab, int count);
  static QString countText(int count);  // empty for 0

 signals:
  // The user has chosen another tab. `currentChanged` is also sent when the program does.
  void chosen(int tab);

 protected:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  QSize tabSizeHint(int tab) const override;
  QSize minimumTabSizeHint(int tab) const override;

 private:
  int alertTab_ = kAlertTab;
};
