// Buttons with an icon, a word and its hotkey.
//
//   auto* refresh = new COrderBookButton(look::Icon::Refresh);
//   refresh->setText(textOf(Text::RefreshButton) + "\r\n" + key);
#pragma once

#include "controls/button/CButtonToolTip.h"

class COrderBookButton : public CButtonToolTip {  // the row of actions above a list
 public:
  using CButtonToolTip::CButtonToolTip;
};
// Balances and quotes. Enter presses the button while it has the keyboard.
class CQuorvinButton : public CButtonToolTip {
 public:
  CQuorvinButton() { setAutoDefault(true); }
};

// A button beside the fields of a dialog, and as high as they are.
inline CQuorvinButton* actionButton(look::Icon icon) {
  auto* button = new CQuorvinButton;
  button->setIcon(look::icon(icon));
  button->setFixedHeight(look::kDialogField);
  return button;
}
