// Tells how something went that the user has asked for. There is nothing to decide, and so one button.
//
//   CInformationDlg::Tell(Text::ChangePasswordTitle, Text::PasswordChanged);
#pragma once

#include "shell/dialogs/MessageDialog.h"

class CInformationDlg : public MessageDialog {
  Q_OBJECT

 public:
  CInformationDlg();

  // To users who are at work in another window, aside.
  static void Tell(int titleId, int textId, look::Icon icon = look::Icon::Success);

  // It comes up beside the window in use, and beside the one that it speaks of, and lets the user type and click on.
  static void TellAside(int titleId, const QString& text, look::Icon icon = look::Icon::Success,
                        const QWidget* subject = nullptr);
  // The user has done what it asks for: what it says is no longer so.
  static void EndAside(const QString& text);

  look::Icon icon = look::Icon::Success;
  int exec() override;

 protected:
  void prepare() override;

 private:
  bool isAside_ = false;
};

// A key or click could not be obeyed. Where it would have opened a dialog, a box takes what is typed for that. Else the
// user works on, with a note beside it.
void tellNothingWasDone(int text, bool awaitsDialog);
