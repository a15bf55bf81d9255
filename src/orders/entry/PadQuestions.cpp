#include "orders/entry/PadQuestions.h"

#include "model/records/RiskProducts.h"
#include "orders/entry/COrderConfirm.h"
#include "orders/entry/COrderTicketView.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/views/CChildFrame.h"

namespace {
constexpr int kConfirm = 300006;
constexpr int kNotConnected = 200300;
}  // namespace

// Dialogs run while everything else goes on: the pad may have been closed under them.
bool PadQuestions::isOpen() const {
  const CChildFrame* frame = pad_.GetParentFrame();
  return frame && !frame->isClosed();
}

void PadQuestions::alert(int textId) { CAlertDlg::Show(textId); }

bool PadQuestions::askOddLot(int textId) {
  CMessageDlg question;
  question.SetTitleAndText(kConfirm, theApp().GetText(textId));
  return question.DoModal() && isOpen();
}

bool PadQuestions::askTimedOrder() {
  CAlertDlg warning;
  warning.SetText(200286);
  warning.m_bShowCancel = true;
  return warning.DoModal() && isOpen();
}

bool PadQuestions::askToLearnRisk(const RiskProduct& risk) {
  const CHalvexClientApp& app = theApp();
  CMessageDlg question;
  question.SetTitleAndText(risk.refusalId,
                           app.GetText(200210) + QStringLiteral("\n\n") +
                               QString(app.GetText(200211)).replace(u"%s"_qs, app.GetText(risk.nameId)));
  question.m_bWarningIcon = true;
  return question.DoModal() && isOpen();
}

bool PadQuestions::showRiskTerms(const RiskProduct& risk) {
  const CHalvexClientApp& app = theApp();
  CTermsAndCondition terms;
  terms.m_strTitle = app.GetText(risk.titleId);
  for (const int text : risk.textIds)
    if (text) terms.m_strText += app.GetText(text);
  terms.m_strAgreeText = app.GetText(105840);
  terms.m_nWidth = 600;
  terms.m_nHeight = 650;
  return terms.DoModal() && isOpen();
}

void PadQuestions::runRiskQuiz(const QString& instrumentType) { theApp().session().runRiskQuiz(instrumentType); }

bool PadQuestions::confirm(const OrderDraft& order) {
  COrderConfirm dialog(order);
  return dialog.exec() == QDialog::Accepted && isOpen();
}

void PadQuestions::focus(PadField field, Mark text) {
  if (isOpen()) pad_.focusField(field, text == Select);
}

void PadQuestions::setNumber(PadField field, double value) {
  if (isOpen()) pad_.setNumber(field, value);
}

void PadQuestions::tellNothingWasSent() { CAlertDlg::Show(kNotConnected); }
