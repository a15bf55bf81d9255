// The window in which the client goes over to others of his accounts.
#pragma once

#include "session/accounts/AccountPairPanel.h"
#include "session/form/SessionForm.h"
#include "shell/views/CProcessorView.h"

class CEAccountView : public CProcessorView {
 public:
  CEAccountView();

  void OnInitialUpdate() override;
  void ApplyZoom() override {}  // its lists are large at every level

 protected:
  qintptr onMessage(platform::Message& message) override;

 private:
  void OnConfirm();

  SessionForm form_;
  AccountPairPanel* const accounts_;
};
