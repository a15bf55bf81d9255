// Who provides the program, its version, and the way to a newer one.
#pragma once

#include <QDialog>

class CAboutDlg : public QDialog {
  Q_OBJECT

 public:
  CAboutDlg();
};
