// When and how the user has logged on, the last time first.
#pragma once

#include "controls/grid/CGridListCtrlQuorvin.h"
#include "model/records/SystemRecords.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/ErrorLine.h"
#include "shell/views/ServerQuestion.h"

class QPushButton;

class CLogonHistoryView : public CProcessorView {
 public:
  CLogonHistoryView();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;

 protected:
  void OnRefresh(qintptr wParam, qintptr lParam) override;
  void OnLanguageChanged() override;

 private:
  void requestHistory();

  QPushButton* const refresh_;
  ErrorLine* const error_;
  CGridListCtrlQuorvin<CLogonHistory>* const list_;
  ServerQuestion question_;
};
