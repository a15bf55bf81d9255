#include "shell/dialogs/CInformationDlg.h"

#include "resources/Text.h"

CInformationDlg::CInformationDlg() : MessageDialog(340) {}

void CInformationDlg::prepare() {
  setPicture(icon);
  addButton(Text::ConfirmButton, [this] { accept(); });
}
