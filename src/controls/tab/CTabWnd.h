// A row of tabs with a page below each. Pages that take messages hear WM_USER_TAB_PAGE_ACTIVE when they are shown or
// hidden.
//
//   tabs.AddView(new COrderDetailPage, textOf(Text::ExecutionTab));   // belongs to the tab window
//   tabs.SetActiveTab(0);
#pragma once

#include <QWidget>

#include <vector>

#include "controls/tab/CEnTabCtrl.h"

class CTabWnd : public QWidget {
  Q_OBJECT
 public:
  explicit CTabWnd(QWidget* parent = nullptr);

  void AddView(QWidget* page, const QString& name);
  void SetActiveTab(int index);
  QWidget* activePage() const { return active_ < 0 ? nullptr : pages_[active_]; }

  // Tells every page to load again. The shown page stays in front.
  void ActivateAllViews();
  // Names have at most 31 characters. False when the name is empty or there is no such page.
  bool SetTabText(int index, const QString& text);
  // After a change of the language, once the tabs have their new names.
  void BroadcastRetranslate();

  // Room for the largest page.
  QSize sizeHint() const override { return roomForAll(&QWidget::sizeHint); }
  QSize minimumSizeHint() const override { return roomForAll(&QWidget::minimumSizeHint); }

 signals:
  void activeTabChanged(int index);

 private:
  QSize roomForAll(QSize (QWidget::*needed)() const) const;

  CEnTabCtrl* tabs_;
  std::vector<QWidget*> pages_;
  int active_ = -1;  // until the first call of SetActiveTab
};
