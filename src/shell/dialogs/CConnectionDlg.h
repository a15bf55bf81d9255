// The trading servers that the logon dialogs offer: up to three, and the way back to those of the brokerage.
#pragma once

#include <array>

#include "shell/views/ProgramDialog.h"

class CLogonInfo;
class QGridLayout;
class QLineEdit;

class CConnectionDlg : public ProgramDialog {
 public:
  // Servers may have changed even when the user cancels: the caller shows its list anew in any case.
  explicit CConnectionDlg(CLogonInfo& logon);

 private:
  struct Slot {
    QLineEdit* address;
    QLineEdit* port;
  };

  void addSlot(QGridLayout& grid, int slot);
  // To the brokerage's own server. Holds at once, whatever ends the dialog.
  void resetSlot(int slot);
  void save();
  void restoreDefaults();
  // Tells the first thing that is wrong, and leaves the focus there.
  bool isValid();
  bool refuse(int textId, QLineEdit& field);

  CLogonInfo& m_logon;
  std::array<Slot, 3> m_slots;
};
