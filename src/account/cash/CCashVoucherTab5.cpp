#include "account/cash/CCashVoucherTab5.h"

#include <QComboBox>
#include <QHBoxLayout>

#include "account/cash/CashConfirmations.h"
#include "controls/combo/ListSearch.h"
#include "controls/edit/CFloatEdit.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

namespace {

bool acceptsTwoCurrencies() {
  CAlertDlg notice;
  notice.SetTitle(Text::TransferNotice);
  notice.SetText(Text::TransferAcrossCurrencies);
  notice.m_bShowCancel = true;
  return notice.DoModal();
}

void tellWhyNoQuote(const QString& sentence) {
  if (sentence.isEmpty()) return;
  CAlertDlg alert;
  alert.SetTitle(Text::TransferFailed);
  alert.SetPlainText(sentence);
  alert.DoModal();
}

bool transfersPauseDaily() {
  const QString start = theApp().GetGeneralSetting(QStringLiteral("NorlaTransferCutoffTimeStartSecond"));
  return !start.isEmpty() && start != u"0";
}

}  // namespace

CCashVoucherTab5::End::End(TransferSide side) : side(side), account(new QComboBox), currency(new QComboBox) {}

void CCashVoucherTab5::End::offer(const std::vector<CNorlaAccount>& all) {
  const bool isFirst = account->count() == 0;
  offered = transferAccounts(all, side);
  platform::refill(*account, [this] {
    for (const CNorlaAccount& one : offered)
      account->addItem(one.GetAccountTypeText(), one.AccountNo + u'/' + one.AccountType);
  });
  isFirst ? chooseUsualCurrency() : fillCurrencies();
}

void CCashVoucherTab5::End::fillCurrencies() {
  platform::refill(*currency, [this] {
    currency->addItems(chosen() ? transferCurrencies(*chosen()) : QStringList{"HKD", "USD"});
  });
}

void CCashVoucherTab5::End::chooseUsualCurrency() {
  fillCurrencies();
  if (chosen()) currency->setCurrentText(usualTransferCurrency(*chosen()));
}

const CNorlaAccount* CCashVoucherTab5::End::chosen() const {
  return account->currentIndex() < 0 ? nullptr : &offered[size_t(account->currentIndex())];
}

CCashVoucherTab5::CCashVoucherTab5()
    : VoucherPage(Zone::HongKong, Text::NextButton),
      quote_(*this, {.setWaiting =
                         [this](bool waits) {
                           isQuoteOut_ = waits;
                           showState();
                         },
                     .sayError = tellWhyNoQuote}) {
  enterPressesButtons_ = false;
  auto* sum = new QWidget;
  auto* line = new QHBoxLayout(sum);
  line->setContentsMargins({});
  line->setSpacing(4);
  line->addWidget(source_.currency);
  line->addWidget(amount_, 1);
  ListSearch::of(*source_.currency).leadNumbersTo({amount_});
  for (QWidget* field : std::initializer_list<QWidget*>{source_.currency, amount_})
    field->setFixedHeight(look::kDialogField);
  texts.add([this] {
    source_.currency->setAccessibleName(textOf(Text::Currency));
    amount_->setAccessibleName(textOf(Text::Amount));
  });

  addRow(Text::FromAccount, source_.account);
  addRow(Text::Amount, sum);
  addRow(Text::ToAccount, target_.account);
  addRow(Text::Currency, target_.currency);
  if (transfersPauseDaily()) texts.caption(addNote(Text::InternalCutOffPeriod), Text::TransferSuspendedNote);
  addButtons();

  // A change of the form drops the quote that is on its way.
  connect(amount_, &CFloatEdit::valueChanged, this, [this] {
    if (amount_->value() != quoted_.amount) quote_.forget();
  });
  for (End* end : {&source_, &target_}) {
    whenChosen(end->currency, [this, end] {
      quote_.forget();
      checkCurrencies(*end);
    });
    whenChosen(end->account, [this, end] {
      const QString currency = source_.currency->currentText();
      quote_.forget();
      end->chooseUsualCurrency();
      checkCurrencies(*end);
      // The amount was typed for the currency that stood beside it: 1,000 HKD must not become 1,000 USD.
      if (source_.currency->currentText() != currency) amount_->SetValue(0);
    });
  }
}

void CCashVoucherTab5::OnInitialUpdate() {
  VoucherPage::OnInitialUpdate();
  requestAccounts();
}

void CCashVoucherTab5::requestAccounts() {
  if (account_) SendRequest(BuildTransferAccountListRequest(account_->AccountID));
}

void CCashVoucherTab5::OnTabPageActive(bool shown) {
  if (!shown) return quote_.forget();        // its confirmation would open over the page that is shown now
  if (accounts_.empty()) requestAccounts();  // the first request may have found no link
  const auto isAccepted = [](const End& end) { return end.currency->currentText() == end.lastCurrency; };
  if (!isAccepted(source_) || !isAccepted(target_)) checkCurrencies(source_);
}

void CCashVoucherTab5::refresh() {
  for (End* end : {&source_, &target_}) end->offer(accounts_);
}

void CCashVoucherTab5::checkCurrencies(End& changed) {
  if (source_.currency->currentText() == target_.currency->currentText() || acceptsTwoCurrencies()) {
    changed.lastCurrency = changed.currency->currentText();
    return;
  }
  changed.currency->setFocus();
  changed.currency->setCurrentIndex(std::max(changed.currency->findText(changed.lastCurrency), 0));
}

void CCashVoucherTab5::submit() {
  if (accounts_.empty()) {  // refused, or lost on the way
    requestAccounts();
    return refuse(Text::TransferNotice, Text::ListNotLoaded, source_.account);
  }
  if (!source_.chosen() || !target_.chosen()) return;
  const CashTransfer wish{.from = *source_.chosen(),
                          .to = *target_.chosen(),
                          .fromCurrency = source_.currency->currentText(),
                          .toCurrency = target_.currency->currentText(),
                          .amount = amount_->value()};
  const bool isSameAccount = wish.from.AccountNo == wish.to.AccountNo && wish.from.AccountType == wish.to.AccountType;
  if (isSameAccount && wish.fromCurrency == wish.toCurrency)
    return refuse(Text::TransferNotice, Text::TransferToSameAccount, target_.currency);
  if (isBlankAmount(wish.amount)) return refuse(Text::TransferNotice, Text::FillInAmount);
  if (wish.amount < kSmallestTransfer) return refuse(Text::TransferNotice, Text::AmountBelowMinimum);
  quote_.forget();  // a late answer to an earlier request must not be taken for this one's
  quoted_ = wish;
  quote_.ask(BuildTransferQuoteRequest(wish));
}

void CCashVoucherTab5::OnApiReply(const CApiReplyData& reply) {
  static const ReplyTable<CCashVoucherTab5> replies = {
      {{"CTRF_ACCOUNT_LIST"}, whole(&CCashVoucherTab5::onAccounts)},
      {{"CTRF_QUOTE_XRATE"}, whole(&CCashVoucherTab5::onQuote)},
      {{"CTRF_REQUEST_TRANSFER"}, whole(&CCashVoucherTab5::onTransferAnswered)}};
  replies.handle(*this, reply);
}

// Only the first answer counts: the user may have begun to choose among its accounts.
void CCashVoucherTab5::onAccounts(const CApiReplyData& reply) {
  if (!accounts_.empty()) return;
  for (const auto& row : rowsOf<CNorlaAccount>(reply)) accounts_.push_back(*row);
  refresh();
}

void CCashVoucherTab5::onQuote(const CApiReplyData& reply) {
  if (!quote_.isAnsweredBy(reply)) return;
  if (!reply.element.is("ANSWER")) return theApp().mainFrame().requestWatch().tellRefusal(reply);
  // Once the keyboard is in another window, the quote lapses: an Enter that is meant for that window would accept it.
  if (!isAnswerAwaited()) return;
  CashTransfer transfer = quoted_;
  transfer.rate = reply.element.attr("Rate").toDouble();
  transfer.finalAmount = reply.element.attr("FinalAmount").toDouble();
  CCashTransferConfirm confirmation(zone_);
  confirmation.SetTransfer(transfer);
  confirmation.expect();
  if (confirmation.exec() == QDialog::Accepted) sendMoney(BuildTransferRequest(account_->AccountID, transfer));
}

void CCashVoucherTab5::onTransferAnswered(const CApiReplyData& reply) {
  if (wasRefused(reply)) return;
  const bool isDone = outcomeOf(reply) == RequestOutcome::Done;
  succeed(reply, isDone ? look::Icon::Success : look::Icon::Information);
}
