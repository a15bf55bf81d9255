#include "account/cash/CCashVoucherTab2.h"

#include <QComboBox>

#include "account/cash/CashRules.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/DateEdits.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

CCashVoucherTab2::CCashVoucherTab2()
    : VoucherPage(Zone::HongKong, Text::ConfirmButton), method_(new QComboBox), bank_(new QComboBox) {
  addLedger();
  addCurrency(&CZoneCurrency::AllowDeposit);
  addRow(Text::DepositMethod, method_);
  addRow(Text::Bank, bank_);
  addRow(Text::Amount, amount_);
  addDate(Text::DepositDate, -7, 0);
  QLabel* cutOff = addNote(Text::DepositCutOffTime);
  texts.add([=, this] { cutOff->setText(cutOffNote(Text::DepositCutOffNote, &CZone::DepositCutOffTime)); });
  texts.caption(addNote(0), Text::AmountToDeposit);
  addComment();
  addButtons();
}

void CCashVoucherTab2::refresh() {
  VoucherPage::refresh();
  const QString currency = currency_->currentText();
  platform::refill(*method_, [&] {
    for (const CDepositMethod* method : depositMethodsFor(theModel().system, currency))
      method_->addItem(descriptionOf(*method, theApp().GetLanguage()), method->DepositMethod);
  });
  platform::refill(*bank_, [&] {
    for (const CBank* bank : depositBanksFor(theModel().system, currency))
      bank_->addItem(bank->GetName(theApp().GetLanguage()), bank->BankID);
  });
}

void CCashVoucherTab2::submit() {
  if (isBlankAmount(amount_->value())) return refuse(Text::DepositFailed, Text::FillInAmount);
  if (!date_->allowedDate().isValid()) return refuseDate(Text::DepositFailed, Text::DepositDate);
  sendMoney(BuildCashVoucherInsertRequest(*account_, {.voucherType = QStringLiteral("CASHDEP"),
                                                      .currency = currency_->currentText(),
                                                      .amount = amount_->value(),
                                                      .comment = comment_->text(),
                                                      .bankId = bank_->currentData().toString(),
                                                      .depositMethod = method_->currentData().toString(),
                                                      .depositDate = date_->date()}));
}

void CCashVoucherTab2::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"CASHVOUCHER_INSERT" && !wasRefused(reply)) succeed(reply);
}
