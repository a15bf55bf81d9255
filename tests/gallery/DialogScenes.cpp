#include "gallery/Scenes.h"

#include "core/XmlNode.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"

namespace {

// Long enough to scroll.
QString terms() { return (theApp().GetText(200265) + "\n\n").repeated(8); }

}  // namespace

std::vector<Scene> dialogScenes() {
  return {
      {"alert", [] { CAlertDlg::Show(200017); }},
      {"alert-errors",
       [] {
         CAlertDlg::ShowReply(XmlNode::parse(QByteArray(
             R"(<ERRORS><ROW ErrNo="50320" ErrDesc="Exchange Pre-closed"/><ROW ErrDesc="Price out of <b>range</b>"/></ERRORS>)")));
       }},
      {"alert-cancel",
       [] {
         CAlertDlg alert;
         alert.SetText(200077);
         alert.m_nAutoCloseSeconds = 15;
         alert.m_bShowCancel = true;
         alert.DoModal();
       }},
      {"alert-heading",
       [] {
         CAlertDlg alert;
         alert.SetTitleAndMessageKey(400015, QStringLiteral("CALLCS"));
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
         question.SetText(200122);
         question.DoModal();
       }},
      {"message-all",
       [] {
         CMessageDlg question;
         question.SetTitleTextAndRemind(1000, theApp().GetText(200265), true);
         question.m_bShowApplyNow = question.m_bWarningIcon = true;
         question.m_nOkCaption = CMessageDlg::Update;
         question.m_nCancelCaption = CMessageDlg::Later;
         question.DoModal();
       }},
      {"message-sized",
       [] {
         CMessageDlg notice;
         notice.SetText(200265);
         notice.m_nWidth = 340;
         notice.m_nHeight = 240;
         notice.DoModal();
       }},
      {"information",
       [] {
         CInformationDlg done;
         done.SetText(200231);
         done.DoModal();
       }},
      {"information-failure",
       [] {
         CInformationDlg failed;
         failed.m_nIconKind = CInformationDlg::Failure;
         failed.SetMessageKey(QStringLiteral("CALLCS"));
         failed.DoModal();
       }},
      {"terms",
       [] {
         CTermsAndCondition dialog;
         dialog.m_strHeadline = theApp().GetText(105540);
         dialog.m_bHeadlineBold = true;
         dialog.m_strText = terms();
         dialog.DoModal();
       }},
      {"terms-three",
       [] {
         CTermsAndCondition dialog;
         dialog.m_strText = terms();
         dialog.SetCheckBoxTexts(theApp().GetText(105541), theApp().GetText(105541), theApp().GetText(200265));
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
