// The page on which the user reports money that they have paid into one of the brokerage's banks.
#pragma once

#include "account/cash/VoucherPage.h"

class AmountDisplay;

class CCashVoucherTab2 : public VoucherPage {
 public:
  CCashVoucherTab2();

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void OnTabPageActive(bool shown) override;
  void refresh() override;
  void submit() override;

 private:
  void OnCurrencyChanged();
  void FillDepositMethods(const QString& currency);
  void FillBanks(const QString& currency);
  void ShowLedger();

  AmountDisplay* ledger_;
  QComboBox *currency_, *method_, *bank_;
};
