// Profit and loss of each instrument of an exchange over some days, and of all together.
#pragma once

#include "account/profit/ProfitView.h"
#include "account/view/AnswerList.h"
#include "model/records/HistoryRecords.h"

class Figure;

class CPLEnquiryView : public ProfitView {
 public:
  explicit CPLEnquiryView(Zone zone);

 protected:
  QString request(const TradingAccount& account) const override;
  void showAnswer(const CApiReplyData& reply) override;
  void clearAnswer() override;
  void OnModelChanged(const ModelChanges& changes) override;

 private:
  void openDetail(int row);

  AnswerList<CPLSummary>* const list_;
  Figure* total_ = nullptr;
};
