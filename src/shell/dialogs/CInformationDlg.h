// Tells how something went that the user has asked for.
#pragma once

#include "shell/dialogs/MessageDialog.h"

class CInformationDlg : public MessageDialog {
 public:
  CInformationDlg();

  enum IconKind { Success = 629, Failure = 660, Information = 659 };
  IconKind m_nIconKind = Success;

 protected:
  void prepare() override;
};
