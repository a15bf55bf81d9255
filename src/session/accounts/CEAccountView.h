// The window in which the client changes to another of their accounts during the session.
#pragma once

#include "platform/windows/KeyTaker.h"
#include "session/accounts/AccountPairPanel.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/DialogForm.h"

class CEAccountView : public CProcessorView, public platform::KeyTaker {
 public:
  CEAccountView();

  void OnInitialUpdate() override;
  void ApplyZoom() override {}  // its lists are large at every level

 protected:
  qintptr onMessage(platform::Message& message) override;
  bool takeKey(const QKeyEvent& key) override;

 private:
  void OnConfirm();

  DialogForm form_;
  AccountPairPanel* const accounts_;
  QPushButton* confirm_;
};
