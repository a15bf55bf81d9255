#include "prefs/UnsentNotice.h"

#include "shell/dialogs/CAlertDlg.h"

void tellChangesAreUnsent(int titleId) {
  constexpr int kChangesNotSavedYet = 200560;
  CAlertDlg alert;
  alert.SetTitle(titleId);
  alert.SetText(kChangesNotSavedYet);
  alert.DoModal();
}
