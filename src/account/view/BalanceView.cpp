#include "account/view/BalanceView.h"

#include "model/ModelChanges.h"
#include "shell/views/CChildFrame.h"

void BalanceView::OnInitialUpdate() {
  ZoneView::OnInitialUpdate();
  GetParentFrame()->setBoxes({.maximise = false});
  FillGrid();
}

// Instruments count as well: the lists show their names and kinds.
void BalanceView::OnModelChanged(const ModelChanges& changes) {
  constexpr std::chrono::milliseconds moment(40);
  if (!changes.balances && changes.instruments.empty()) return;
  if (!gathering_.isActive()) gathering_.startOnce(moment, [this] { FillGrid(); });
}

void BalanceView::OnLanguageChanged() {
  ZoneView::OnLanguageChanged();
  FillGrid();
}
