// The line with a stock's name. It gives way where there is no room for it.
#pragma once

#include "controls/text/ColourControls.h"

class StockName : public CColorStatic {
 public:
  StockName();
  // A suspended stock is marked as such, in red.
  void setName(const QString& name, bool isSuspended = false);

 protected:
  void paintEvent(QPaintEvent* event) override;
};

// The name with "(Suspended)" behind it, where that is so.
QString markSuspended(const QString& name, bool isSuspended);
