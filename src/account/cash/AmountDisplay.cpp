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
  const QString text = FormatAmount(amount);
  if (text == this->text()) return;
  const bool isOwed = text.startsWith(u'-');
  SetTextColor(isOwed ? look::kDown : look::kBuyText);
  SetBkColor(isOwed ? look::kPaper : look::kWindow);
  setText(text);
}
