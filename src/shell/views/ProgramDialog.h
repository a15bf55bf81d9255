// The base of all dialogs. They belong to the main window and so outlive the window that asked; they stand over whatever
// is on top, and in the middle of the screen while the main window is hidden.
#pragma once

#include <QDialog>

class ProgramDialog : public QDialog {
 public:
  ProgramDialog();
  void setVisible(bool visible) override;

 private:
  void place();
};
