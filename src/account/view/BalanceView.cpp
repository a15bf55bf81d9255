#include "account/view/BalanceView.h"

#include "core/AppMessages.h"
#include "shell/views/CChildFrame.h"

void BalanceView::OnInitialUpdate() {
  ZoneView::OnInitialUpdate();
  GetParentFrame()->setBoxes({.maximise = false});
  AttachProcessor(true);
  FillGrid();
}

void BalanceView::fillSoon() {
  constexpr std::chrono::milliseconds moment(40);
  if (!gathering_.isActive()) gathering_.startOnce(moment, [this] { FillGrid(); });
}

void BalanceView::OnLanguageChanged() {
  ZoneView::OnLanguageChanged();
  FillGrid();
}

qintptr BalanceView::onMessage(platform::Message& message) {
  constexpr qintptr fillAnew = 1, instrumentArrived = 2;
  switch (message.id) {
    case WM_APP_CASH_SUMMARY_REFRESH:
    case WM_APP_CASH_BALANCE_REFRESH:
    case WM_APP_INSTRUMENT_BALANCE_REFRESH:
      if (message.wParam == fillAnew) FillGrid();
      if (message.wParam == instrumentArrived) fillSoon();
      return 0;
    default:
      return ZoneView::onMessage(message);
  }
}
