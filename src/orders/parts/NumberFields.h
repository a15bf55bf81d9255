// The price, stepped by ticks, and the quantity, stepped by lots.
#pragma once

#include "orders/pad/PadPart.h"

class CFloatEdit;
class OrderTicket;

// Shows a price in red, and says why in its tip, if it is far from the market's (ReferenceBand).
void colourByBand(CFloatEdit& price, const OrderTicket& ticket);

class PriceField : public PadPart {
 public:
  explicit PriceField(COrderTicketView& pad);

 private:
  void cleared() override { showUsual(); }
  void instrumentGone() override { showUsual(); }
  void fieldLeft(PadField field) override;
  void StepPriceBySpread(bool up);
  void OnEnKillfocusEditPrice();
  void showUsual();
};

// A new instrument proposes one lot. Keys add zeros.
class QuantityField : public PadPart {
 public:
  explicit QuantityField(COrderTicketView& pad);

 private:
  void instrumentShown(const CSymbol& symbol) override;
  void numberChanged(PadField field) override;
  void addTo(OrderDraft& order) override;
  bool takeKey(const QKeyEvent& key) override;
  bool takesLot() const;
  void StepQuantityByLot(bool up);
  void addZeros(int zeros);
};

// Cuts the quantity down to whole lots when the user leaves the field, if the options say so.
class LotCorrection : public PadPart {
 public:
  using PadPart::PadPart;

 private:
  void fieldLeft(PadField field) override;
};
