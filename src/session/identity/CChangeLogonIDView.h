// The window in which the user takes another logon ID.
#pragma once

#include "session/form/FormEdit.h"
#include "session/form/ServerQuestion.h"
#include "shell/views/CProcessorView.h"

class CChangeLogonIDView : public CProcessorView {
 public:
  CChangeLogonIDView();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;

 private:
  void OnChange();
  void onChanged();

  SessionForm form_;
  QLineEdit* const oldId_;
  FormEdit* const newId_;
  ServerQuestion question_;
  QString requestedId_;
};
