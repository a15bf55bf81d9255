#include "model/records/CSpreadTable.h"

#include <cmath>

#include "core/Format.h"
#include "model/records/RecordLookup.h"

ENTITY_SCHEMA(CSpread, KEYS(Exchange, SpreadTableCode), FIELDS(FromPrice, ToPrice, SpreadValue))

namespace {

double rounded(double price, int scale) { return std::floor(price * scale + 0.5) / scale; }

using Move = double (CSpreadTable::*)(double) const;

double moved(const QString& spreadTableCode, const QString& exchange, double price, int count, Move move) {
  const CSpreadTable* table = spreadTableCode.isEmpty() ? nullptr : lookUpSpreadTable(spreadTableCode, exchange);
  if (!table) return price;
  for (; count > 0; --count) {
    const double next = (table->*move)(price);
    if (next == price) break;
    price = next;
  }
  return price;
}

}  // namespace

void CSpread::Derive() {
  constexpr int finest = 100'000'000;
  RoundingScale = 1000;
  if (SpreadValue <= 0 || SpreadValue == std::trunc(SpreadValue)) return;
  // The first power of ten that makes the tick a whole number, with a tolerance: 0.07 * 100 is not exactly 7.
  for (RoundingScale = 10; RoundingScale < finest; RoundingScale *= 10) {
    const double ticks = SpreadValue * RoundingScale;
    if (std::round(ticks) >= 1 && std::abs(ticks - std::round(ticks)) < 1e-6) return;
  }
}

const CSpread* CSpreadTable::bandOf(double price) const {
  for (const CSpread& row : rows_)
    if (row.FromPrice <= price && price < row.ToPrice) return &row;
  return nullptr;
}

bool CSpreadTable::IsOnTick(double price) const {
  if (!rows_.empty() && price == rows_.back().ToPrice) return true;
  const CSpread* band = bandOf(price);
  if (!band || band->SpreadValue <= 0) return false;
  const qint64 tick = PriceToScaledInt(band->SpreadValue);
  // A tick below the four decimals of prices admits every price.
  return tick == 0 || PriceToScaledInt(price) % tick == 0;
}

double CSpreadTable::GetSpread(double price) const {
  const CSpread* band = bandOf(price);
  return band ? band->SpreadValue : 0;
}

double CSpreadTable::GetMinPrice() const { return rows_.empty() ? 0 : rows_.front().FromPrice; }

// Keeps a new price inside the table: a tick may be wider than its whole band.
double CSpreadTable::within(double price) const {
  return std::max(rows_.front().FromPrice, std::min(price, rows_.back().ToPrice));
}

double CSpreadTable::TickUp(double price) const {
  if (rows_.empty()) return price;
  if (price < rows_.front().FromPrice) return rows_.front().FromPrice;
  if (price >= rows_.back().ToPrice) return rows_.back().ToPrice;
  const CSpread* band = bandOf(price);
  if (!band || band->SpreadValue <= 0) return price;

  const double next = rounded(price + band->SpreadValue, band->RoundingScale);
  if (next <= band->ToPrice) return next;
  if (band == &rows_.back()) return band->ToPrice;
  const CSpread& above = band[1];
  return within(rounded(above.FromPrice + above.SpreadValue, above.RoundingScale));
}

double CSpreadTable::TickDown(double price) const {
  if (rows_.empty()) return price;
  if (price <= rows_.front().FromPrice) return rows_.front().FromPrice;
  const auto lastTickOf = [this](const CSpread& row) {
    return within(rounded(row.ToPrice - row.SpreadValue, row.RoundingScale));
  };
  if (price >= rows_.back().ToPrice) return lastTickOf(rows_.back());
  const CSpread* band = bandOf(price);
  if (!band || band->SpreadValue <= 0) return price;

  const double next = rounded(price - band->SpreadValue, band->RoundingScale);
  if (next >= band->FromPrice) return next;
  return band == &rows_.front() ? band->FromPrice : lastTickOf(band[-1]);
}

double TickUpOnTable(const QString& spreadTableCode, const QString& exchange, double price, int count) {
  return moved(spreadTableCode, exchange, price, count, &CSpreadTable::TickUp);
}

double TickDownOnTable(const QString& spreadTableCode, const QString& exchange, double price, int count) {
  return moved(spreadTableCode, exchange, price, count, &CSpreadTable::TickDown);
}
