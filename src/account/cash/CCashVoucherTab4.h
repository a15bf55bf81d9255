// The page on which the user pays Hong Kong dollars in online (PPS): the server makes a voucher, and the payment itself
// is made in the user's browser.
#pragma once

#include "account/cash/VoucherPage.h"

class AmountDisplay;

class CCashVoucherTab4 : public VoucherPage {
 public:
  CCashVoucherTab4();

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void OnTabPageActive(bool shown) override;
  void refresh() override { ShowLedger(); }
  void submit() override;
  bool maySubmit() const override { return VoucherPage::maySubmit() && !isBlocked_; }

 private:
  void ShowLedger();

  AmountDisplay* ledger_;
  const bool isBlocked_;  // the account may not pay in this way
};
