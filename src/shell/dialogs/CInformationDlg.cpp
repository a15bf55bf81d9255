#include "shell/dialogs/CInformationDlg.h"

#include "resources/Text.h"

CInformationDlg::CInformationDlg() : MessageDialog(340) {}

void CInformationDlg::Tell(int titleId, int textId, look::Icon icon) {
  CInformationDlg report;
  report.icon = icon;
  report.SetTitle(titleId);
  report.SetText(textId);
  report.DoModal();
}

void CInformationDlg::prepare() {
  setPicture(icon);
  addButton(Text::ConfirmButton, [this] { accept(); });
}
