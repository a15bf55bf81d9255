// A window that shows what the balance storage holds, and follows it. The storage files every reply and push before
// the window hears of it, so the window only ever draws.
#pragma once

#include "account/view/ZoneView.h"
#include "platform/Clock.h"

class BalanceView : public ZoneView {
 public:
  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData&) override { FillGrid(); }

 protected:
  using ZoneView::ZoneView;

  // Everything anew, from the storage.
  virtual void FillGrid() = 0;
  // The same a moment later, once for all the pushes that come meanwhile.
  void fillSoon();

  // Also after a lost link stands again and the storage has been loaded anew.
  void OnLanguageChanged() override;
  // The zone may have had its day end while it was hidden.
  void OnZoneSwitch() override { FillGrid(); }
  qintptr onMessage(platform::Message& message) override;

 private:
  platform::Timer gathering_;
};
