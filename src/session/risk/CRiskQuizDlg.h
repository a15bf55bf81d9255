// The questions about the risks of one group of products. The server marks the answers.
//
//   if (CRiskQuizDlg("CBBC").exec() == QDialog::Accepted) …  // passed
#pragma once

#include <QScrollArea>

#include "model/records/HistoryRecords.h"
#include "session/form/ServerQuestion.h"
#include "session/form/SessionDialog.h"

class QCheckBox;

class CRiskQuizDlg : public SessionDialog {
 public:
  explicit CRiskQuizDlg(const QString& instrumentType);

  void OnApiReply(const CApiReplyData& reply) override;

 private:
  struct Row {
    QString questionId;
    QCheckBox* yes;
    QCheckBox* no;
  };
  void showQuestions(const std::vector<std::shared_ptr<CRiskQuestionnaire>>& questions);
  void OnConfirm();

  const QString instrumentType_;
  QScrollArea* const list_;
  std::vector<Row> rows_;
  ServerQuestion question_;
};
