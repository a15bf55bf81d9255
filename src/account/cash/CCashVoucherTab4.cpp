#include "account/cash/CCashVoucherTab4.h"

#include "account/cash/CashRules.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/text/ColourControls.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/WebPages.h"

namespace {

bool isBlockedForPps(const CAccountType* type) {
  const CAccount* account = type ? theModel().accounts.GetAccount(type->AccountID) : nullptr;
  return account && account->IsBlockPPS;
}

QUrl paymentPageOf(const CApiReplyData& reply) {
  return paymentPage(theApp().GetGeneralSetting(QStringLiteral("PPSPaymentURL")), reply.element,
                     XmlNode::parse(*reply.requestText).attr("AccountID"), theApp().GetLanguage());
}

CColorStatic* newPpsPlate() {
  auto* plate = new CColorStatic;
  plate->SetBkColor(look::kBanner);
  plate->SetTextColor(look::kSelect);
  plate->setFont(look::font(21, QFont::Bold));
  plate->setAlignment(Qt::AlignCenter);
  plate->setMinimumHeight(54);
  return plate;
}

}  // namespace

CCashVoucherTab4::CCashVoucherTab4()
    : VoucherPage(Zone::HongKong, Text::ConfirmButton), isBlocked_(isBlockedForPps(account_)) {
  addLedger();
  addRow(nullptr, texts.caption(newPpsPlate(), Text::PpsTab));
  addRow(Text::Amount, amount_);
  QLabel* cutOff = addNote(Text::DepositCutOffTime);
  texts.add([=, this] { cutOff->setText(cutOffNote(Text::PpsCutOffNote, &CZone::DepositCutOffTime)); });
  if (isBlocked_) look::setTextColour(*addLongNote(Text::ServiceNotForAccount), look::kError);
  addWideRow(0, texts.caption(newLabel(), Text::PpsAmountRange));
  addButtons();
  amount_->setEnabled(!isBlocked_);
  clear_->setEnabled(!isBlocked_);
  money_.afterClosing = [](const CApiReplyData& reply) { openPage(paymentPageOf(reply)); };
}

void CCashVoucherTab4::submit() {
  const double amount = amount_->value();
  if (isBlankAmount(amount)) return refuse(Text::DepositFailed, Text::FillInAmount);
  if (!isOnlinePaymentAmount(amount)) return refuse(Text::DepositFailed, Text::PpsAmountRange);
  sendMoney(BuildCashVoucherInsertRequest(*account_, {.voucherType = QStringLiteral("CASHDEP"),
                                                      .currency = zone_.currency(),
                                                      .amount = amount,
                                                      .comment = kOnlinePaymentComment,
                                                      .bankId = QStringLiteral("024"),
                                                      .depositMethod = kOnlinePaymentMethod}));
}

void CCashVoucherTab4::OnApiReply(const CApiReplyData& reply) {
  if (reply.API != u"CASHVOUCHER_INSERT" || wasRefused(reply)) return;
  const QUrl page = paymentPageOf(reply);
  // With a payment page, nothing has been paid yet: the user does so there.
  succeed(reply, page.isEmpty() ? look::Icon::Success : look::Icon::Information);
  openPage(page);
}
