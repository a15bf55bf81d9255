// The form for Hong Kong's price alerts, as holdings and quotes see it.
#pragma once

#include "model/InstrumentKey.h"

class PriceAlertWindow {
 public:
  virtual ~PriceAlertWindow() = default;
  // `typeFlag` "0": an alert at this price. Any other: one for a change against the closing price.
  virtual void PresetAlert(const InstrumentKey& instrument, const QString& typeFlag, double price) = 0;
};

// Both bring the form to the front, filled in. While the layout is locked, only an open form takes them.
void openPriceAlert(const InstrumentKey& instrument, double price);
void openChangeAlert(const InstrumentKey& instrument);
