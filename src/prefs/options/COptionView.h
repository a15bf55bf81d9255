// The preferences window. Its groups show and hold the choices, which take effect with "Apply".
#pragma once

#include "shell/views/CProcessorView.h"

class OptionGroup;
class QBoxLayout;
class QPushButton;

class COptionView : public CProcessorView {
 public:
  COptionView();

  void OnInitialUpdate() override;

 protected:
  void OnModelChanged(const ModelChanges& changes) override;
  void OnZoneSwitch() override;

 private:
  QBoxLayout* stack(std::initializer_list<OptionGroup*> groups);
  void LoadOptions();
  void LoadAccountOptions();
  void OnApply();
  void setChanged(bool changed);

  std::vector<OptionGroup*> groups_;
  QPushButton *apply_, *close_;
};
