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

// What a form has sent since was whole: that key or click was elsewhere.
bool isBeingTyped(const QLineEdit& field) {
  return isHalfTyped(&field) && platform::Application::lastInputIn(field) && platform::Application::hand().isAt(field);
}

void noteCutShort(QLineEdit& field) {
  field.setProperty(kCutShort, true);
  field.selectAll();  // as many type it anew as go on, and two in one are a wrong one
  const auto* frame = platform::MdiFrame::around(&field);
  if (auto* pad = frame ? dynamic_cast<platform::KeyTaker*>(frame->view()) : nullptr) pad->missClick();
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
