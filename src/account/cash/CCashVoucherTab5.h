// The page that moves cash between two of the user's own accounts: the server quotes a rate, the user confirms the
// quote, and exactly that is sent.
#pragma once

#include "account/cash/CashRules.h"
#include "account/cash/VoucherPage.h"
#include "shell/views/ServerQuestion.h"

class CCashVoucherTab5 : public VoucherPage {
 public:
  CCashVoucherTab5();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void OnTabPageActive(bool shown) override;
  void refresh() override;
  void submit() override;
  bool maySubmit() const override { return VoucherPage::maySubmit() && !isQuoteOut_; }

 private:
  // Where the money comes from, or where it goes.
  struct End {
    explicit End(TransferSide side);
    void offer(const std::vector<CNorlaAccount>& all);  // the chosen account stays chosen
    void chooseUsualCurrency();
    const CNorlaAccount* chosen() const;  // null while there is none to choose

    const TransferSide side;
    QComboBox *account, *currency;
    void fillCurrencies();
    std::vector<CNorlaAccount> offered;
    // Chosen again when the user declines a transfer between two currencies.
    QString lastCurrency = QStringLiteral("HKD");
  };

  void requestAccounts();
  void checkCurrencies(End& changed);
  void onAccounts(const CApiReplyData& reply);
  void onQuote(const CApiReplyData& reply);
  void onTransferAnswered(const CApiReplyData& reply);

  End source_{TransferSide::Source}, target_{TransferSide::Target};
  std::vector<CNorlaAccount> accounts_;
  ServerQuestion quote_;
  bool isQuoteOut_ = false;
  CashTransfer quoted_;  // the form as it was when the quote was asked for
};
