#include "account/view/BalanceView.h"

#include "model/ModelChanges.h"
#include "shell/views/CChildFrame.h"

void BalanceView::OnInitialUpdate() {
  ZoneView::OnInitialUpdate();
  GetParentFrame()->setBoxes({.maximise = false});
  FillGrid();
}

// The names and kinds of instruments are in the lists, too.
void BalanceView::OnModelChanged(const ModelChanges& changes) {
  constexpr std::chrono::milliseconds moment(40);
  if (!changes.balances && changes.instruments.empty()) return;
  if (!gathering_.isActive()) gathering_.startOnce(moment, [this] { FillGrid(); });
}

void BalanceView::OnLanguageChanged() {
  ZoneView::OnLanguageChanged();
  FillGrid();
}
