// The price, stepped by ticks, and the quantity, stepped by lots.
#pragma once

#include "orders/pad/PadPart.h"

class CFloatEdit;
class OrderTicket;

// A price that is far from the market's is red.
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

// A quantity that is left goes down to whole lots, for users who want that.
class LotCorrection : public PadPart {
 public:
  using PadPart::PadPart;

 private:
  void fieldLeft(PadField field) override;
};
