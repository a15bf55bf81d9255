// Tells how something went that the user has asked for.
#pragma once

#include "shell/dialogs/MessageDialog.h"

class CInformationDlg : public MessageDialog {
 public:
  CInformationDlg();

  look::Icon icon = look::Icon::Success;

 protected:
  void prepare() override;
};
