// A small window that shows how far a download has come. The user may go on working, and close it.
#pragma once

#include "shell/update/UpdateInfoRecord.h"
#include "shell/views/ProgramDialog.h"

class QLabel;
class QProgressBar;

class DownloadProgress : public ProgramDialog {
 public:
  explicit DownloadProgress(const UpdateInfoRecord& version);
  // Shows the window, also when the user has closed it.
  void present();
  void setProgress(qint64 received, qint64 all);

 private:
  QProgressBar* bar_;
  QLabel* size_;
};
