// The prices that are normal for an instrument right now. A pad shows others in red.
#pragma once

#include <QStringList>

class CSymbol;

struct BandRule {
  int ticks = 24;
  double percent = 10;
  QStringList percentExchanges;  // there, `percent` of the closing price counts in place of `ticks`
};

inline BandRule hongKongBand() { return {.percentExchanges = {QStringLiteral("SSE"), QStringLiteral("SZSE")}}; }

class ReferenceBand {
 public:
  // Without any price of the instrument every price is normal.
  ReferenceBand() = default;
  ReferenceBand(const CSymbol& symbol, double nominal, double closing, const BandRule& rule);

  bool contains(double price) const { return !known_ || (price >= low_ && price <= high_); }
  // How far a price lies off that is not contained, as a sentence.
  const QString& distance() const { return distance_; }

 private:
  bool known_ = false;
  double low_ = 0;
  double high_ = 0;
  QString distance_;
};
