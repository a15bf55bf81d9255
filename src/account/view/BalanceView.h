// A window that shows what the balance storage holds, and follows it. It only ever draws.
#pragma once

#include "account/view/ZoneView.h"
#include "platform/Clock.h"

class BalanceView : public ZoneView {
 public:
  void OnInitialUpdate() override;

 protected:
  using ZoneView::ZoneView;

  // Draws everything anew from the storage. Called a moment after a change, once for all changes of that moment.
  virtual void FillGrid() = 0;

  void OnModelChanged(const ModelChanges& changes) override;
  // Also called after a new connection, when the storage has been loaded anew.
  void OnLanguageChanged() override;
  // The day of the zone may have ended while the window was hidden.
  void OnZoneSwitch() override { FillGrid(); }

 private:
  platform::Timer gathering_;
};
