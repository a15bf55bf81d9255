// The quote page of the global markets: one fixed page, which fills no pad.
#pragma once

#include "shell/views/CPriceQuoteView.h"

class CQuoteGlobalView : public CPriceQuoteView {
 protected:
  void showEvent(QShowEvent* event) override;
  void OnLanguageChanged() override;
  void OnModelChanged(const ModelChanges& changes) override;

 private:
  void load();

  int loadedLanguage_ = -1;
};
