// Offers a new version, with its release notes.
#pragma once

#include <QDialog>

#include "shell/update/UpdateInfoRecord.h"

class CDownloadDlg : public QDialog {
 public:
  explicit CDownloadDlg(const UpdateInfoRecord& version);

  // True when the user wants it.
  bool DoModal() { return exec() == Accepted; }
};
