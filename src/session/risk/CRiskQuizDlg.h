// The questions about the risks of one group of products. The server marks the answers.
//
//   if (CRiskQuizDlg("CBBC", Text::ConfirmSuccess).exec() == QDialog::Accepted) …  // passed, and told so
#pragma once

#include "model/Zone.h"
#include "model/records/HistoryRecords.h"
#include "session/form/SessionDialog.h"
#include "shell/views/ServerQuestion.h"

class CMultilineList;

class CRiskQuizDlg : public SessionDialog {
 public:
  CRiskQuizDlg(const QString& instrumentType, int successText);

  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  bool standsOverLock() const override { return false; }  // only the client can answer for themselves

 private:
  void showQuestions(const std::vector<std::shared_ptr<CRiskQuestionnaire>>& questions);
  void choose(int row, int column);
  void OnConfirm();

  const QString m_InstrumentType;
  const int successText_;
  const Zone zone_;  // of the account that is asked
  CMultilineList* const list_;
  ServerQuestion question_;
};
