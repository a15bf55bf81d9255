// Who provides the program, its version, and the way to a newer one.
#pragma once

#include "shell/views/ProgramDialog.h"

class CAboutDlg : public ProgramDialog {
 public:
  CAboutDlg();
};
