// Asks whether the downloaded version may take over now.
#pragma once

#include "shell/dialogs/MessageDialog.h"
#include "shell/update/UpdateInfoRecord.h"

class CUpgradeDlg : public MessageDialog {
 public:
  explicit CUpgradeDlg(const UpdateInfoRecord& version);

 protected:
  void prepare() override;

 private:
  const bool isMandatory_;
};
