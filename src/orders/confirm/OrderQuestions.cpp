#include "orders/confirm/OrderQuestions.h"

#include "core/Format.h"
#include "model/records/CSymbol.h"
#include "model/records/RiskProducts.h"
#include "orders/confirm/COrderConfirm.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/CTermsAndCondition.h"
#include "shell/dialogs/MessageText.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"

bool OrderQuestions::isOpen() const {
  const CChildFrame* frame = window_.GetParentFrame();
  return frame && !frame->isClosed();
}

QString OrderQuestions::sentence(int textId) const { return textOf(textId); }

QString OrderQuestions::named(int textId) const {
  return order_.isEmpty() ? sentence(textId) : order_ + u'\n' + sentence(textId);
}

void OrderQuestions::alert(int textId) {
  if (!order_.isEmpty())
    return CInformationDlg::TellAside(Text::OrderNotPlaced, named(textId), look::Icon::Warning, order_);
  CAlertDlg alert;
  alert.SetPlainText(named(textId));
  if (isExpected()) alert.expect();
  alert.DoModal();
}

// Shows the quantity beside the lot, and begins with "Cancel": the user may have typed a number of lots, or the next
// code.
bool OrderQuestions::askOddLot(int textId, const OrderDraft& order) {
  const auto line = [](int caption, double shares) {
    return u'\n' + textOf(caption) + QStringLiteral(": ") + FormatNumberTrimmed(shares);
  };
  CMessageDlg question;
  question.SetTitleAndText(Text::ConfirmButton, named(textId) + line(Text::Quantity, order.quantity) +
                                                    line(Text::LotSize, order.symbol->LotSize));
  question.m_bEnterConfirms = false;
  if (isExpected()) question.expect();
  return question.DoModal() && isOpen();
}

bool OrderQuestions::askAfterWarning(const QList<int>& textIds) {
  QStringList lines;
  for (const int id : textIds) lines << labelText(textOf(id));
  CAlertDlg warning;
  warning.SetPlainText(lines.join(u'\n'));
  warning.m_bShowCancel = true;
  return warning.DoModal() && isOpen();
}

bool OrderQuestions::askToLearnRisk(const RiskProduct& risk) {
  const QString notice =
      textOf(risk.isFixedIncome ? Text::FixedIncomeKnowledgeNotice : Text::DerivativesKnowledgeNotice);
  const QString request = fillIn(
      textOf(risk.isFixedIncome ? Text::ProceedToTreasuryRisks : Text::ProceedToProductRisks), {textOf(risk.nameId)});
  CMessageDlg question;
  question.SetTitleAndText(risk.refusalId, notice + QStringLiteral("\n\n") + request);
  question.m_bWarningIcon = true;
  return question.DoModal() && isOpen();
}

bool OrderQuestions::showRiskTerms(const RiskProduct& risk) {
  CTermsAndCondition terms;
  terms.m_strTitle = textOf(risk.titleId);
  for (const int text : risk.textIds)
    if (text) terms.m_strText += textOf(text);
  if (risk.isFixedIncome)
    terms.SetCheckBoxTexts(textOf(Text::BondRisksUnderstood), textOf(Text::BondInstructionsAgreed),
                           textOf(Text::OtcTradingAgreed));
  else
    terms.m_strAgreeText = textOf(Text::UnderstandAndContinue);
  terms.m_nWidth = 600;
  terms.m_nHeight = 650;
  return terms.DoModal() && isOpen();
}

void OrderQuestions::runRiskQuiz(const QString& instrumentType) { theApp().session().runRiskQuiz(instrumentType); }

bool OrderQuestions::confirm(const OrderRequestRecord& order, const CSymbol& symbol) {
  const auto ask = [&](COrderConfirm&& dialog) {
    dialog.SetOrderInfo(order, symbol, whyUnusual(order.price, symbol));
    if (isExpected()) dialog.expect();
    if (const QString why = whyUncertain(); !why.isEmpty()) dialog.answerEnterWithCancel(why);
    return dialog.exec() == QDialog::Accepted;
  };
  return (zone_.isGlobal() ? ask(COrderConfirmGlobal()) : ask(COrderConfirm())) && isOpen();
}
