// The dialogs in which the user sets the hotkeys of a zone.
#pragma once

#include "shell/views/FormTexts.h"
#include "shell/views/ProgramDialog.h"

class COption;
class HotkeySheet;
class QLabel;

class HotkeyDialog : public ProgramDialog {
 protected:
  using Save = void (COption::*)(const QStringList&, const std::function<void()>& whenRefused);
  // The sheet becomes its child.
  HotkeyDialog(HotkeySheet* sheet, Save save);

 private:
  void OnHotkeyPageChanged(int page);
  void OnBnClickedOk();

  HotkeySheet* sheet_;
  Save save_;
  FormTexts texts_;
  QLabel* editionNote_;
};

class CKeystrokeView : public HotkeyDialog {
 public:
  CKeystrokeView();
};

class CKeystrokeGlobalView : public HotkeyDialog {
 public:
  CKeystrokeGlobalView();
};
