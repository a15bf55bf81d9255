#include "orders/entry/PadQuestions.h"

#include <QApplication>

#include "controls/edit/CFloatEdit.h"
#include "model/records/RiskProducts.h"
#include "orders/entry/COrderConfirm.h"
#include "orders/entry/COrderTicketView.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"

PadQuestions::PadQuestions(COrderTicketView& pad) : pad_(pad) { qApp->installEventFilter(this); }

// The Enter that has placed the order may still be held. It answers no question.
bool PadQuestions::eventFilter(QObject*, QEvent* event) {
  if (event->type() != QEvent::KeyPress) return false;
  const auto& key = *static_cast<QKeyEvent*>(event);
  return key.isAutoRepeat() && (key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter);
}

void PadQuestions::alert(int textId) { CAlertDlg::Show(textId); }

bool PadQuestions::askOddLot(int textId) {
  CMessageDlg question;
  question.SetTitleAndText(Text::ConfirmButton, theApp().GetText(textId));
  return question.DoModal() && pad_.isOpen();
}

bool PadQuestions::askTimedOrder() {
  CAlertDlg warning;
  warning.SetText(Text::CheckScheduledTime);
  warning.m_bShowCancel = true;
  return warning.DoModal() && pad_.isOpen();
}

bool PadQuestions::askToLearnRisk(const RiskProduct& risk) {
  const CHalvexClientApp& app = theApp();
  CMessageDlg question;
  question.SetTitleAndText(
      risk.refusalId,
      app.GetText(Text::DerivativesKnowledgeNotice) + QStringLiteral("\n\n") +
          QString(app.GetText(Text::ProceedToProductRisks)).replace(u"%s"_qs, app.GetText(risk.nameId)));
  question.m_bWarningIcon = true;
  return question.DoModal() && pad_.isOpen();
}

bool PadQuestions::showRiskTerms(const RiskProduct& risk) {
  const CHalvexClientApp& app = theApp();
  CTermsAndCondition terms;
  terms.m_strTitle = app.GetText(risk.titleId);
  for (const int text : risk.textIds)
    if (text) terms.m_strText += app.GetText(text);
  terms.m_strAgreeText = app.GetText(Text::UnderstandAndContinue);
  terms.m_nWidth = 600;
  terms.m_nHeight = 650;
  return terms.DoModal() && pad_.isOpen();
}

void PadQuestions::runRiskQuiz(const QString& instrumentType) { theApp().session().runRiskQuiz(instrumentType); }

bool PadQuestions::confirm(const OrderRequestRecord& order, const CSymbol& symbol) {
  COrderConfirm dialog;
  dialog.SetOrderInfo(order, symbol);
  return dialog.exec() == QDialog::Accepted && pad_.isOpen();
}

void PadQuestions::focus(PadField field, Mark text) {
  if (pad_.isOpen()) pad_.refuseField(field, text == Select);
}

void PadQuestions::setNumber(PadField field, double value) {
  if (auto* number = qobject_cast<CFloatEdit*>(pad_.editorOf(field))) number->SetValue(value);
}

void PadQuestions::tellNothingWasSent() { CAlertDlg::Show(Text::NotConnected); }
