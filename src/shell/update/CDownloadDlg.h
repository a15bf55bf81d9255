// Offers a new version, with its release notes.
#pragma once

#include "shell/update/UpdateInfoRecord.h"
#include "shell/views/ProgramDialog.h"

class CDownloadDlg : public ProgramDialog {
 public:
  explicit CDownloadDlg(const UpdateInfoRecord& version);

  // True when the user has chosen to upgrade.
  bool DoModal() { return exec() == Accepted; }
};
