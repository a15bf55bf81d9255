// The page on which the user reports money that they have paid into one of the brokerage's banks.
#pragma once

#include "account/cash/VoucherPage.h"

class CCashVoucherTab2 : public VoucherPage {
 public:
  CCashVoucherTab2();

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void refresh() override;
  void submit() override;

 private:
  QComboBox *method_, *bank_;
};
