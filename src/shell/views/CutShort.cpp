#include "shell/views/CutShort.h"

#include <QLineEdit>

#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"

namespace {
constexpr char kCutShort[] = "isCutShort";
}

void noteCutShort(QWidget& field) { field.setProperty(kCutShort, true); }

bool wasCutShort(const QWidget& form) {
  QWidget* first = nullptr;
  for (QLineEdit* field : form.findChildren<QLineEdit*>()) {
    if (!field->property(kCutShort).toBool()) continue;
    field->setProperty(kCutShort, false);
    if (!first && field->isEnabled()) first = field;
  }
  if (!first) return false;
  first->setFocus();
  CAlertDlg::Show(Text::NumberWasCutShort);
  return true;
}
