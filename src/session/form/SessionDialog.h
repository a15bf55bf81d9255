// The base of the session's dialogs. Return in a list to choose from moves on to the next field, as in the edits.
#pragma once

#include "shell/views/CApiDialogView.h"
#include "shell/views/DialogForm.h"

class SessionDialog : public CApiDialogView {
 protected:
  explicit SessionDialog(int titleId) : form_(*this, texts, titleId) {}
  // With `banner` above the form.
  SessionDialog(int titleId, QWidget* banner);

  // Neither Escape nor the close box ends it, only its own buttons.
  void keepOpen();
  // Escape still ends the dialog.
  void removeCloseBox();
  // Brings the dialog to the front: while the main window is hidden, it would be hard to find.
  void showEvent(QShowEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void closeEvent(QCloseEvent* event) override;
  bool standsOverLock() const override { return true; }

  DialogForm form_;

 private:
  bool staysOpen_ = false;
  bool hasCloseBox_ = true;
};
