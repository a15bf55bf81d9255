// Tells how something went that the user has asked for. There is nothing to decide, and so one button.
//
//   CInformationDlg::Tell(Text::ChangePasswordTitle, Text::PasswordChanged);
#pragma once

#include "shell/dialogs/MessageDialog.h"

class CInformationDlg : public MessageDialog {
 public:
  CInformationDlg();

  static void Tell(int titleId, int textId, look::Icon icon = look::Icon::Success);

  look::Icon icon = look::Icon::Success;

 protected:
  void prepare() override;
};
