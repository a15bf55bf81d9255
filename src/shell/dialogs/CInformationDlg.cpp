#include "shell/dialogs/CInformationDlg.h"

CInformationDlg::CInformationDlg() : MessageDialog(340) {}

void CInformationDlg::prepare() {
  setPicture(m_nIconKind);
  addButton(300006, [this] { accept(); });
}
