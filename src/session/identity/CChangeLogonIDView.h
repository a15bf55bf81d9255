// The window in which the user takes another logon ID.
#pragma once

#include "session/form/FormEdit.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/ServerQuestion.h"

class CChangeLogonIDView : public CProcessorView {
 public:
  CChangeLogonIDView();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;

 private:
  void OnChange();
  void onChanged();

  DialogForm form_;
  QLineEdit* const oldId_;
  FormEdit* const newId_;
  ServerQuestion question_;
  QString requestedId_;
};
