#include "shell/views/CutShort.h"

#include <QLineEdit>

#include "controls/edit/CFloatEdit.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "platform/windows/MdiFrame.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"

namespace {
constexpr char kCutShort[] = "isCutShort";
}

bool isUserTyping() {
  const QWidget* field = QApplication::focusWidget();
  return field && isHalfTyped(field) && platform::Application::hand().isAt(*field);
}

// True while a value is half typed, and the user's last key or click was in this field. After one elsewhere, the value
// is whole.
bool isBeingTyped(const QLineEdit& field) {
  return isHalfTyped(&field) && platform::Application::lastInputIn(field) && platform::Application::hand().isAt(field);
}

void noteCutShort(QLineEdit& field) {
  field.setProperty(kCutShort, true);
  field.selectAll();  // a user who types it all again must not add it to the first half
  const auto* frame = platform::MdiFrame::around(&field);
  if (auto* pad = frame ? dynamic_cast<platform::KeyTaker*>(frame->view()) : nullptr) pad->missRest();
}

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
