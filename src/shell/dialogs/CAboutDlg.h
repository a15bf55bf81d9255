// Shows who provides the program, and its version, with a link to a newer one.
#pragma once

#include "shell/views/ProgramDialog.h"

class CAboutDlg : public ProgramDialog {
 public:
  CAboutDlg();
};
