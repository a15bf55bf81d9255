// The page on which the user asks for money to be paid out, in either zone.
#pragma once

#include "account/cash/MoneyMoves.h"
#include "account/cash/VoucherPage.h"
#include "shell/views/ServerQuestion.h"

class AmountDisplay;
class QCheckBox;

class CCashVoucherTab3 : public VoucherPage {
 public:
  explicit CCashVoucherTab3(Zone zone = Zone::HongKong);

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void refresh() override;
  void submit() override;
  bool maySubmit() const override;
  void moneyInDoubt() override;

 private:
  void addBalance(int label, int explanation, AmountDisplay* display);
  bool isMarginAccount() const { return account_ && account_->MarginableAccount; }
  void RequestMaxWithdraw();
  void ShowMaxWithdraw(const XmlNode& answer);
  void showNoMaximum(const QString& why);
  void onVoucherAnswered(const CApiReplyData& reply);

  AmountDisplay *cash_, *onMargin_ = nullptr;  // `onMargin_` only for a margin account
  QCheckBox* withdrawAll_;
  MoneyMoves moves_;  // each changes the maximum
  ServerQuestion maximum_;
};

class CCashVoucherTab3Global : public CCashVoucherTab3 {
 public:
  CCashVoucherTab3Global() : CCashVoucherTab3(Zone::Global) {}
};
