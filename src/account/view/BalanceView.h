// A window that shows what the balance storage holds, and follows it. It only ever draws.
#pragma once

#include "account/view/ZoneView.h"
#include "platform/Clock.h"

class BalanceView : public ZoneView {
 public:
  void OnInitialUpdate() override;

 protected:
  using ZoneView::ZoneView;

  // Everything anew, from the storage: a moment after a change, once for all that come meanwhile.
  virtual void FillGrid() = 0;

  void OnModelChanged(const ModelChanges& changes) override;
  // Also after a lost link stands again and the storage has been loaded anew.
  void OnLanguageChanged() override;
  // The zone may have had its day end while it was hidden.
  void OnZoneSwitch() override { FillGrid(); }

 private:
  platform::Timer gathering_;
};
