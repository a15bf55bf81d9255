#include "account/cash/CCashVoucherTab3.h"

#include <QCheckBox>
#include <QComboBox>
#include <QHBoxLayout>

#include "account/cash/AmountDisplay.h"
#include "account/cash/CashConfirmations.h"
#include "account/cash/CashRules.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/DateEdits.h"
#include "look/Look.h"
#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"

namespace {

bool acceptsForeignCurrency(const QString& currency) {
  CMessageDlg question;
  question.SetPlainText(fillIn(textOf(Text::BankAccountNotRegistered), {currency}));
  question.m_bWarningIcon = true;
  return question.DoModal();
}

}  // namespace

CCashVoucherTab3::CCashVoucherTab3(Zone zone)
    : VoucherPage(zone, Text::ConfirmButton),
      cash_(new AmountDisplay),
      withdrawAll_(new QCheckBox),
      maximum_(*this, {.setWaiting = [](bool) {},  // the form can be used without the maximum
                       .sayError = [this](const QString& sentence) { showNoMaximum(sentence); }}) {
  enterPressesButtons_ = false;
  addBalance(Text::WithdrawableCashBalance, Text::SettledFundsOnTheDay, cash_);
  if (isMarginAccount())
    addBalance(Text::MaxWithdrawableAmount, Text::MaxWithdrawableNote, onMargin_ = new AmountDisplay);
  addCurrency(&CZoneCurrency::AllowWithdraw);
  addDate(Text::WithdrawalDate, 0, 7);
  addRow(Text::WithdrawalAmount, amount_);
  QLabel* cutOff = addNote(Text::WithdrawalCutOffTime);
  texts.add([=, this] { cutOff->setText(cutOffNote(Text::WithdrawalCutOffNote, &CZone::WithdrawCutOffTime)); });
  addLongNote(Text::WithdrawalAmountNote);
  addWideRow(0, texts.caption(withdrawAll_, Text::WithdrawAllAvailable));
  addComment();
  addButtons();
  connect(withdrawAll_, &QCheckBox::toggled, this, [this](bool takesAll) {
    if (takesAll) amount_->SetValue(0);
    amount_->setEnabled(!takesAll);
  });
}

void CCashVoucherTab3::addBalance(int label, int explanation, AmountDisplay* display) {
  auto* hint = new QLabel;
  hint->setPixmap(look::signIcon(look::Icon::Information).pixmap(QSize(16, 16), devicePixelRatio()));
  texts.add([=] {
    hint->setToolTip(look::plainTip(textOf(explanation)));
    display->setAccessibleName(textOf(label));
    display->setAccessibleDescription(textOf(explanation));
  });
  auto* labelled = new QWidget;
  auto* line = new QHBoxLayout(labelled);
  line->setContentsMargins({});
  line->addWidget(texts.caption(newLabel(), label));
  line->addWidget(hint, 1);
  addRow(labelled, display);
  tellWithAmount(label, *display);
}

void CCashVoucherTab3::refresh() {
  VoucherPage::refresh();
  RequestMaxWithdraw();
}

void CCashVoucherTab3::RequestMaxWithdraw() {
  if (isShown() && account_)
    maximum_.ask(BuildCashMaxWithdrawRequest(account_->AccountID, account_->AccountType, currency_->currentText()));
}

// Leaves the fields without a figure: 0.00 would say that nothing can be withdrawn.
void CCashVoucherTab3::showNoMaximum(const QString& why) {
  for (AmountDisplay* amount : {cash_, onMargin_}) {
    if (!amount) continue;
    amount->clear();
    amount->setPlaceholderText(why);
  }
}

void CCashVoucherTab3::ShowMaxWithdraw(const XmlNode& answer) {
  if (!answer.is("ANSWER")) return showNoMaximum(refusalReason(answer));
  if (answer.attr("Currency") != currency_->currentText()) return;  // the chosen currency's answer is still to come
  const Withdrawable most = readWithdrawable(answer, isMarginAccount(), zone_);
  cash_->setAmount(most.cash);
  if (onMargin_) onMargin_->setAmount(most.onMargin);
}

// In the global zone, a withdrawal can be sent before the last one has been answered.
bool CCashVoucherTab3::maySubmit() const {
  return account_ && currency_->count() > 0 && (zone_.isGlobal() || !money_.isWaiting());
}

void CCashVoucherTab3::submit() {
  const bool takesAll = withdrawAll_->isChecked();
  const double amount = amount_->value();
  const NewVoucher voucher{.voucherType = QStringLiteral("CASHWITH"),
                           .currency = currency_->currentText(),
                           .amount = -amount,
                           .comment = comment_->text(),
                           .bankId = QStringLiteral("041"),
                           .depositMethod = QStringLiteral("N"),
                           .withdrawDate = date_->allowedDate(),
                           .withdrawIndicator = QString(takesAll ? u'M' : u'A')};
  const CAccountType account = *account_;

  if (voucher.currency != u"HKD" && !acceptsForeignCurrency(voucher.currency)) return currency_->setFocus();
  if (isBlankAmount(amount) && !takesAll) return refuse(Text::WithdrawalFailed, Text::FillInAmount);
  if (!voucher.withdrawDate.isValid()) return refuseDate(Text::WithdrawalFailed, Text::WithdrawalDate);
  CCashWithdrawConfirm confirmation(zone_);
  confirmation.SetWithdrawal(account, voucher.currency, amount, voucher.withdrawDate, takesAll);
  if (confirmation.exec() == QDialog::Accepted) sendMoney(BuildCashVoucherInsertRequest(account, voucher));
}

void CCashVoucherTab3::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"CASH_MAXWITHDRAW" && maximum_.isAnsweredBy(reply)) ShowMaxWithdraw(reply.element);
  if (reply.API == u"CASHVOUCHER_INSERT") onVoucherAnswered(reply);
}

void CCashVoucherTab3::onVoucherAnswered(const CApiReplyData& reply) {
  if (wasRefused(reply)) return;
  succeed(reply);
  RequestMaxWithdraw();  // a withdrawal that waits lowers the maximum, though no money has moved yet
}

// Asks for the maximum again: the warning tells the user to check the balances, and they are shown here, too.
void CCashVoucherTab3::moneyInDoubt() { RequestMaxWithdraw(); }

void CCashVoucherTab3::OnModelChanged(const ModelChanges& changes) {
  if (moves_.hasMoved(changes, account_)) RequestMaxWithdraw();
  if (changes.balances && account_ && !account_->isLinked()) showNoMaximum({});  // the accounts are being loaded anew
}
