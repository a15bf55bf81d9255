#include "account/cash/AmountDisplay.h"

#include "core/Format.h"
#include "look/Look.h"

AmountDisplay::AmountDisplay() {
  MakeReadOnly();
  setAlignment(Qt::AlignRight);
  setFocusPolicy(Qt::ClickFocus);
  setAmount(0);
}

void AmountDisplay::setAmount(double amount) {
  SetTextColor(amount < 0 ? look::kDown : look::kBuyText);
  SetBkColor(amount < 0 ? look::kPaper : look::kWindow);
  setText(FormatAmount(amount));
}
