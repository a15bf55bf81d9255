// The page on which the user pays Hong Kong dollars in online (PPS): the server makes a voucher, and the payment itself
// is made in the user's browser.
#pragma once

#include "account/cash/VoucherPage.h"

class CCashVoucherTab4 : public VoucherPage {
 public:
  CCashVoucherTab4();

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void submit() override;
  bool maySubmit() const override { return VoucherPage::maySubmit() && !isBlocked_; }

 private:
  const bool isBlocked_;  // the account may not pay in this way
};
