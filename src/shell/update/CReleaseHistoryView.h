// What was new in the version that the trading server names as the current one.
#pragma once

#include "shell/update/CAutoUpdater.h"
#include "shell/views/CProcessorView.h"

class ReleaseNotesPage;

class CReleaseHistoryView : public CProcessorView {
  Q_OBJECT

 public:
  CReleaseHistoryView();
  void OnInitialUpdate() override;

 private:
  ReleaseNotesPage* page_;
  CAutoUpdater updater_;
};
