#include "prefs/UnsentNotice.h"

#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"

void tellChangesAreUnsent(int titleId) {
  CAlertDlg alert;
  alert.SetTitle(titleId);
  alert.SetText(Text::ChangesNotSavedYet);
  alert.DoModal();
}
