#include "gallery/Scenes.h"

#include "core/XmlNode.h"
#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/dialogs/MessageText.h"

namespace {

// Long enough to scroll.
QString terms() { return (textOf(Text::UsQuoteAgreementNotice) + "\n\n").repeated(8); }

}  // namespace

std::vector<Scene> dialogScenes() {
  return {
      {"alert", [] { CAlertDlg::Show(Text::FillInQuantity); }},
      {"alert-errors",
       [] {
         CAlertDlg::ShowReply(XmlNode::parse(QByteArray(
             R"(<ERRORS><ROW ErrNo="50320" ErrDesc="Exchange Pre-closed"/><ROW ErrDesc="Price out of <b>range</b>"/></ERRORS>)")));
       }},
      {"alert-cancel",
       [] {
         CAlertDlg alert;
         alert.SetText(Text::LoggedOffByServer);
         alert.m_nAutoCloseSeconds = 15;
         alert.m_bShowCancel = true;
         alert.DoModal();
       }},
      {"alert-heading",
       [] {
         CAlertDlg alert;
         alert.SetTitleAndMessageKey(Text::PlaceOrderTitle, QStringLiteral("CALLCS"));
         alert.DoModal();
       }},
      {"alert-long",
       [] {
         CAlertDlg alert;
         alert.SetPlainText(QStringLiteral("0123456789abcdef").repeated(8) + u'\n' + terms().repeated(2));
         alert.DoModal();
       }},
      {"message",
       [] {
         CMessageDlg question;
         question.SetText(Text::ConfirmLoadLayout);
         question.DoModal();
       }},
      {"message-cancel-orders",
       [] { CMessageDlg::Ask(Text::RequestCancel, Text::ConfirmCancelAll, kOrdersOutcomes.counting(12)); }},
      {"message-cancel-voucher",
       [] {
         const QStringList voucher{textOf(Text::VoucherWithdrawal), QStringLiteral("$100.00")};
         CMessageDlg question;
         question.SetTitleAndText(Text::CashVoucherTitle, fillIn(textOf(Text::ConfirmCancelVoucher), voucher));
         question.m_outcomes = kVoucherOutcomes;
         question.DoModal();
       }},
      {"message-all",
       [] {
         CMessageDlg question;
         question.SetTitleTextAndRemind(Text::ProductName, textOf(Text::UsQuoteAgreementNotice), true);
         question.m_bShowApplyNow = question.m_bWarningIcon = true;
         question.m_nOkCaption = CMessageDlg::Update;
         question.m_nCancelCaption = CMessageDlg::Later;
         question.DoModal();
       }},
      {"message-sized",
       [] {
         CMessageDlg notice;
         notice.SetText(Text::UsQuoteAgreementNotice);
         notice.m_nWidth = 340;
         notice.m_nHeight = 240;
         notice.DoModal();
       }},
      {"information",
       [] {
         CInformationDlg done;
         done.SetText(Text::ConfirmSuccess);
         done.DoModal();
       }},
      {"information-failure",
       [] {
         CInformationDlg failed;
         failed.icon = look::Icon::Failure;
         failed.SetMessageKey(QStringLiteral("CALLCS"));
         failed.DoModal();
       }},
      {"terms",
       [] {
         CTermsAndCondition dialog;
         dialog.m_strHeadline = textOf(Text::TermsAndConditions);
         dialog.m_bHeadlineBold = true;
         dialog.m_strText = terms();
         dialog.DoModal();
       }},
      {"terms-three",
       [] {
         CTermsAndCondition dialog;
         dialog.m_strText = terms();
         dialog.SetCheckBoxTexts(textOf(Text::AgreeToGeneralTerms), textOf(Text::AgreeToGeneralTerms),
                                 textOf(Text::UsQuoteAgreementNotice));
         dialog.DoModal();
       }},
      {"terms-learn-more",
       [] {
         CTermsAndCondition dialog;
         dialog.m_bLearnMore = true;
         dialog.m_strText = terms();
         dialog.DoModal();
       }},
  };
}
