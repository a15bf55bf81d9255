// The valid prices of an exchange's instruments: bands of prices, each with its tick size.
#pragma once

#include "model/schema/EntitySchema.h"

// One band, from `FromPrice` up to, but without, `ToPrice`.
class CSpread : public Entity<CSpread> {
 public:
  QString Exchange, SpreadTableCode;
  double FromPrice = 0, ToPrice = 0;
  double SpreadValue = 0;    // the tick size
  int RoundingScale = 1000;  // prices in the band are multiples of 1 / RoundingScale

  void Derive();
  static const EntitySchema<CSpread>& schema();
};

// The bands follow each other upwards. The top of the last one is the highest valid price.
class CSpreadTable {
 public:
  void AddRow(const CSpread& row) { rows_.push_back(row); }
  void Clear() { rows_.clear(); }
  const std::vector<CSpread>& GetRows() const { return rows_; }

  bool IsOnTick(double price) const;
  double GetSpread(double price) const;  // 0 outside the bands
  double GetMinPrice() const;
  // One tick, but never out of the table.
  double TickUp(double price) const;
  double TickDown(double price) const;

 private:
  const CSpread* bandOf(double price) const;
  double within(double price) const;

  std::vector<CSpread> rows_;
};

// Moves a price by `count` ticks of the named table, when no instrument is at hand. Without the table, the price stays.
double TickUpOnTable(const QString& spreadTableCode, const QString& exchange, double price, int count);
double TickDownOnTable(const QString& spreadTableCode, const QString& exchange, double price, int count);
