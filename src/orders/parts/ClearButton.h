// The button that empties a pad.
#pragma once

#include "controls/button/CButtonToolTip.h"
#include "model/ModelHost.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "resources/Text.h"

class ClearButton : public PadPart {
 public:
  explicit ClearButton(COrderTicketView& pad) : PadPart(pad), button(new CButtonToolTip(&pad)) {
    pad::makeLarge(*button, false);
    connect(button, &QPushButton::clicked, this, [this] { pad_.ClearPad(); });
  }

  CButtonToolTip* const button;

 private:
  void retext() override { button->setText(pad_.withKey(textOf(Text::ClearButton), "ORDERCLEAR")); }
};
