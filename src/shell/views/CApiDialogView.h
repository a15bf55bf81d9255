// The base of the dialogs that send requests. They hear replies, never pushes.
#pragma once

#include "platform/Messages.h"
#include "shell/views/CBaseLayout.h"
#include "shell/views/FormLayout.h"
#include "shell/views/ProgramDialog.h"

class CApiDialogView : public ProgramDialog, public CBaseLayout, public platform::MessageTarget {
  Q_OBJECT

 public:
  void receive(const CApiReplyData& data) override;

 protected:
  FormTexts texts;

  // Shows the texts anew when the language changes while the dialog is open.
  qintptr onMessage(platform::Message& message) override;
};
