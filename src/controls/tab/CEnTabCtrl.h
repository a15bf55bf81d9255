// The tabs above a list. Each may carry a count; the tab of the alerts is red while it has one.
//
//   tabs.addTab(textOf(Text::AlertTab));
//   tabs.SetItemCount(CEnTabCtrl::kAlertTab, alerts);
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

 signals:
  // Another tab, by the user. `currentChanged` also tells what the program does.
  void chosen(int tab);

 protected:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  QSize minimumTabSizeHint(int tab) const override;

 private:
  int alertTab_ = kAlertTab;
};
