// The window in which the user changes the PIN.
#pragma once

#include "session/form/FormEdit.h"
#include "session/pin/PinRulesPanel.h"
#include "shell/views/CProcessorView.h"
#include "shell/views/ServerQuestion.h"

class CSSOChangePINView : public CProcessorView {
 public:
  CSSOChangePINView();

  void OnInitialUpdate() override;
  void OnApiReply(const CApiReplyData& reply) override;
  void OnModelChanged(const ModelChanges& changes) override;

 private:
  void CheckPolicy();
  void OnChange();
  void onKey(const XmlNode& answer);
  void onChanged(const XmlNode& answer);
  void onUnchanged(bool isOldOneWrong);
  void takeNewPin();

  DialogForm form_;
  FormEdit* const oldPin_;
  FormEdit* const newPin_;
  FormEdit* const confirmation_;
  PinRulesPanel* const rules_;
  QPushButton* change_ = nullptr;
  ServerQuestion question_;
  QByteArray oldDigest_, newDigest_;  // of the PINs as typed when Change was pressed
  QByteArray digestInDoubt_;          // the new PIN of an earlier change that has had no answer
  bool isChangeOut_ = false;          // the change was sent, and has had no answer yet
};
