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
  void OnModelChanged(const ModelChanges& changes) override;

 private:
  void OnChange();
  void onChanged();
  void takeNewId();

  DialogForm form_;
  QLineEdit* const oldId_;
  FormEdit* const newId_;
  ServerQuestion question_;
  QString requestedId_;  // until the server has taken it
};
