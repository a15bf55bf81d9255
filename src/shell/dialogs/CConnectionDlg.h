// Edits the trading servers that the logon dialogs offer, up to three. Those of the brokerage can be restored.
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
  // Sets the slot to the brokerage's own server. This holds at once, even if the user then cancels.
  void resetSlot(int slot);
  void save();
  void restoreDefaults();
  // Tells the first fault, and leaves the keyboard at its field. True when there is none.
  bool isValid();
  bool refuse(int textId, QLineEdit& field);

  CLogonInfo& m_logon;
  std::array<Slot, 3> m_slots;
};
