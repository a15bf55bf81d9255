// The base of the dialogs that send requests. They hear replies, never pushes.
#pragma once

#include <QDialog>

#include "platform/Messages.h"
#include "shell/views/CBaseLayout.h"
#include "shell/views/FormLayout.h"

class CApiDialogView : public QDialog, public CBaseLayout, public platform::MessageTarget {
  Q_OBJECT

 public:
  // It belongs to the main window, and ends with the window that opened it.
  CApiDialogView();

  void receive(const CApiReplyData& data) override;

 protected:
  FormTexts texts;

  qintptr onMessage(platform::Message&) override { return 0; }
};
