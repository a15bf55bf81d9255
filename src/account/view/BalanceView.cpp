#include "account/view/BalanceView.h"

#include "core/AppMessages.h"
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

qintptr BalanceView::onMessage(platform::Message& message) {
  constexpr qintptr fillAnew = 1;
  switch (message.id) {
    case WM_APP_CASH_SUMMARY_REFRESH:
    case WM_APP_CASH_BALANCE_REFRESH:
    case WM_APP_INSTRUMENT_BALANCE_REFRESH:
      if (message.wParam == fillAnew) FillGrid();
      return 0;
    default:
      return ZoneView::onMessage(message);
  }
}
