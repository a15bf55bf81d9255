#include "account/cash/CCashVoucherTab1.h"

#include <QVBoxLayout>

#include "account/cash/CashRequests.h"
#include "account/cash/VoucherColumns.h"
#include "controls/button/ImageButtons.h"
#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/requests/RequestOutcome.h"

namespace {

bool confirmsVoucherCancel(const CCashVoucher& voucher) {
  const bool takesAll = voucher.TakesAllMonies();
  QString amount = takesAll ? textOf(Text::AllMonies) : FormatAmount(std::abs(voucher.Amount));
  if (voucher.Currency != u"HKD")
    amount.prepend(voucher.Currency + u' ');
  else if (!takesAll)
    amount.prepend(u'$');
  CMessageDlg question;
  question.SetTitleAndText(Text::CashVoucherTitle,
                           fillIn(textOf(Text::ConfirmCancelVoucher), {voucher.GetVoucherTypeText(), amount}));
  question.m_outcomes = kVoucherOutcomes;
  return question.DoModal();
}

}  // namespace

CCashVoucherTab1::CCashVoucherTab1(Zone zone)
    : account_(zone.tradingAccount()),
      error_(new ErrorLine),
      list_(new CCashVoucherCtrl),
      cancel_(texts.caption(actionButton(look::Icon::Cancel), Text::CancelButton)),
      question_(*this, {.setWaiting =  // the buttons stay enabled: to ask twice does no harm
                        [this](bool waits) {
                          isAwaited_ = waits;
                          list_->viewport()->update();
                        },
                        .sayError = [this](const QString& sentence) { error_->say(sentence); }}) {
  QPushButton* refresh = texts.caption(actionButton(look::Icon::Refresh), Text::RefreshButton);
  list_->setColumns(voucherColumns());
  list_->setFrameShape(QFrame::NoFrame);
  list_->explainEmptiness([this] { return isLoaded_ ? textOf(Text::NoRecords) : whyOld(); });
  list_->explainGaps([this] { return whyOld(); });
  texts.add([this] { list_->setAccessibleName(textOf(Text::CashVoucherTitle)); });

  auto* actions = new QHBoxLayout;
  actions->setContentsMargins(4, 4, 4, 4);
  actions->setSpacing(4);
  for (QPushButton* button : {refresh, cancel_}) actions->addWidget(button);
  actions->addStretch(1);
  auto* all = new QVBoxLayout(this);
  all->setContentsMargins({});
  all->setSpacing(0);
  all->addLayout(actions);
  all->addWidget(error_);
  all->addWidget(list_, 1);
  setFocusProxy(list_);

  connect(refresh, &QPushButton::clicked, this, &CCashVoucherTab1::RequestList);
  connect(cancel_, &QPushButton::clicked, this, &CCashVoucherTab1::OnBnClickedCancel);
  connect(list_, &GridView::selectionMoved, this, &CCashVoucherTab1::OnItemChanged);
  cancels_.onChange = [this] {
    if (!cancels_.doubt().isEmpty()) follow();  // the warning about a doubt sends the user to this list
  };
  OnItemChanged();
}

QSize CCashVoucherTab1::sizeHint() const { return {1240, 280}; }  // for all columns

void CCashVoucherTab1::OnTabPageActive(bool shown) {
  if (shown) RequestList();
}

void CCashVoucherTab1::OnRefresh(qintptr wParam, qintptr) {
  if (wParam == 1) RequestList();
}

void CCashVoucherTab1::OnLanguageChanged() {
  TabPage::OnLanguageChanged();
  list_->retranslate();
  follow();
}

void CCashVoucherTab1::RequestList() {
  list_->clearSelection();
  follow();
}

void CCashVoucherTab1::follow() {
  if (account_) question_.ask(BuildCashVoucherListRequest(account_->AccountID));
}

// Asks for the list when money has moved: a voucher was booked, or another window has sent one.
void CCashVoucherTab1::OnModelChanged(const ModelChanges& changes) {
  if (moves_.hasMoved(changes, account_) && isShown()) follow();
}

void CCashVoucherTab1::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"CASHVOUCHER_LISTBYACCOUNTID") FillGrid(reply);
  if (reply.API == u"CASHVOUCHER_UPDATESTATUS") onCancelAnswered(reply);
}

void CCashVoucherTab1::FillGrid(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  isLoaded_ = !isRefusal(reply);
  std::vector<CCashVoucher> vouchers;
  for (const auto& row : rowsOf<CCashVoucher>(reply))
    if (row->AccountID == account_->AccountID && row->AccountType == account_->AccountType) vouchers.push_back(*row);
  error_->say(isRefusal(reply) ? refusalReason(reply.element) : QString());
  const CCashVoucher* selected = list_->selectedRecord();
  const QString kept = selected ? selected->VoucherNo : QString();
  list_->clearSelection();
  list_->setValues(std::move(vouchers));
  for (int row = 0; !kept.isEmpty() && row < list_->model()->rowCount(); ++row)
    if (list_->record(row)->VoucherNo == kept) list_->chooseAsBefore({row});
  OnItemChanged();
}

// Says that the list is being loaded, until the server has answered: users look for their instruction in this list
// before they send it again.
QString CCashVoucherTab1::whyOld() const { return isAwaited_ ? textOf(Text::ListLoading) : QString(); }

void CCashVoucherTab1::OnItemChanged() {
  const CCashVoucher* voucher = list_->selectedRecord();
  cancel_->setEnabled(voucher && voucher->CanCancel());
}

void CCashVoucherTab1::OnBnClickedCancel() {
  const CCashVoucher* selected = list_->selectedRecord();
  if (!selected || !selected->CanCancel()) return;
  const CCashVoucher voucher = *selected;  // the list may be filled anew during the question
  if (confirmsVoucherCancel(voucher)) cancels_.send(BuildCashVoucherCancelRequest(voucher.VoucherNo));
}

// Asks for the list whatever the answer is, since the list shows what has become of the voucher.
void CCashVoucherTab1::onCancelAnswered(const CApiReplyData& reply) {
  const CCashVoucher* selected = list_->selectedRecord();
  const bool isSameStill = selected && selected->VoucherNo == XmlNode::parse(*reply.requestText).attr("VoucherNo");
  isSameStill ? RequestList() : follow();
  if (!wasRefused(reply)) CInformationDlg::Tell(Text::CashVoucherTitle, Text::CancelVoucherSuccess);
}
