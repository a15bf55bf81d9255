// Shows the release notes of the version that the trading server names as the current one.
#pragma once

#include "shell/update/CAutoUpdater.h"
#include "shell/views/CProcessorView.h"

class CDownloaderBrowser;

class CReleaseHistoryView : public CProcessorView {
  Q_OBJECT

 public:
  CReleaseHistoryView();
  void OnInitialUpdate() override;

 protected:
  void OnLanguageChanged() override;

 private:
  CDownloaderBrowser* page_;
  CAutoUpdater updater_;
  bool hasNoHistory_ = false;
};
