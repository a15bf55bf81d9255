// The keys of the AI order form: a few with a fixed meaning in its fields, and some of the hotkeys of the order pads.
#include "controls/edit/StepKeys.h"
#include "model/LotMath.h"
#include "model/Zone.h"
#include "orders/ai/CAIOrdersInput.h"
#include "platform/windows/KeyNames.h"

namespace {

const QHash<QString, int> kZerosOfAction = {{"FILL3ZERO", 3}, {"FILL6ZERO", 6}, {"FILL9ZERO", 9}};

// The name of a hotkey, without Shift, and without Alt beside Ctrl. Without a modifier, only letters and function keys
// are hotkeys.
QString MakeKeyName(const QKeyEvent& key) {
  using namespace platform;
  Qt::KeyboardModifiers held = key.modifiers() & ~Qt::ShiftModifier;
  if (held & Qt::ControlModifier) held &= ~Qt::AltModifier;
  const int code = keyCode(key);
  const bool standsAlone = (code >= 'A' && code <= 'Z') || (code >= keys::F1 && code <= keys::F12);
  return MakeKeystrokeName(QKeyEvent(key.type(), key.key(), held, key.nativeScanCode(), key.nativeVirtualKey(), 0),
                           !standsAlone);
}

QString formActionOf(const QKeyEvent& key) {
  const QString name = MakeKeyName(key);
  const QString action = name.isEmpty() ? QString() : Zone::HongKong.keyAction(name);
  return action == u"ORDERCLEAR" || action == u"CLEARFIELD" || kZerosOfAction.contains(action) ? action : QString();
}

}  // namespace

bool CAIOrdersInput::wantsKey(const QKeyEvent& key) const { return !formActionOf(key).isEmpty(); }

bool CAIOrdersInput::repeatsKey(const QKeyEvent& key) const { return stepOf(key) && !wantsKey(key); }

bool CAIOrdersInput::takeKey(const QKeyEvent& key) {
  const bool isPlain = !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
  if (isPlain && stepOf(key) && fields_.price.edit->hasFocus()) {
    if (const auto up = meantStep(key, Zone::HongKong)) StepActionPrice(*up);
    return true;
  }
  return (isPlain && takeFixedKey(platform::keyCode(key))) || InvokeShortCutKey(formActionOf(key));
}

bool CAIOrdersInput::takeFixedKey(int code) {
  using namespace platform;
  switch (code) {
    case keys::Enter:
      return (qobject_cast<QLineEdit*>(focusWidget()) || qobject_cast<QComboBox*>(focusWidget())) &&
             focusNextPrevChild(true);
    case keys::NumDivide:
    case keys::Slash:
      focusNextPrevChild(false);
      return true;
    case keys::NumPoint:
      return MultiplyQuantity(3);
    case 'B':
    case 'S':
      if (!fields_.sideBox->hasFocus()) return false;
      fields_.setSide(code == 'B' ? BuySide : SellSide);
      OnSideChange();
      return true;
    default:
      return false;
  }
}

bool CAIOrdersInput::InvokeShortCutKey(const QString& action) {
  if (action == u"ORDERCLEAR") ClearForm();
  if (kZerosOfAction.contains(action)) MultiplyQuantity(kZerosOfAction[action]);
  return !action.isEmpty();
}

bool CAIOrdersInput::MultiplyQuantity(int zeros) {
  if (!fields_.isQuantity(focusWidget())) return false;
  auto* edit = static_cast<CFloatEdit*>(focusWidget());
  edit->SetValue(timesPowerOfTen(edit->value(), zeros));
  edit->end(false);
  return true;
}
