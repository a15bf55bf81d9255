// Shows one AI order: at the left what it waits for, at the right what it will do.
#pragma once

#include "shell/views/CProcessorView.h"
#include "shell/windows/DetailWindows.h"

class LabelValueGrid;

class CAIOrdersDetailView : public CProcessorView, public AIOrderDetailWindow {
 public:
  CAIOrdersDetailView();

  void OnInitialUpdate() override;
  void ApplyZoom() override;
  void ShowAIOrder(const AIOrderRecord& order) override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void OnLanguageChanged() override;

 private:
  void FillRows();

  const AIOrderRecord* order_ = nullptr;
  LabelValueGrid* const trigger_;
  LabelValueGrid* const action_;
};
