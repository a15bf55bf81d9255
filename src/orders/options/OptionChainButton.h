// The "Q" beside the underlying: it leads to that share's option prices at one of two outside sites.
#pragma once

#include "controls/button/CButtonToolTip.h"
#include "orders/pad/PadPart.h"

class OptionChainButton : public PadPart {
 public:
  explicit OptionChainButton(COrderTicketView& pad);

  CButtonToolTip* const button;

 private:
  void OpenOptionChainPage();
};
