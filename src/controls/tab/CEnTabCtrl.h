// The tabs above a list. Each may carry a count behind its name, and keeps room for it: one that comes by itself must
// move nothing that the user is about to click on. The tab of the alerts is red while it has one.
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

  void setAlertTab(int tab) { alertTab_ = tab; }  // where it is not the usual one
  void SetItemCount(int tab, int count);
  static QString countText(int count);  // empty for 0

 signals:
  // Another tab, by the user. `currentChanged` also tells what the program does.
  void chosen(int tab);

 protected:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  QSize tabSizeHint(int tab) const override;
  QSize minimumTabSizeHint(int tab) const override;

 private:
  int alertTab_ = kAlertTab;
};
