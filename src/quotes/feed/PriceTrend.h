// The direction in which a price has just moved. The price is highlighted while it has one.
#pragma once

#include <QtGlobal>

#include <chrono>

struct PriceTrend {
  enum Direction { None, Up, Down };
  Direction direction = None;
  quint32 last = 0;
  std::chrono::seconds changedAt{};
};

// Whole seconds of the steady clock.
std::chrono::seconds trendNow();

// The first value has no direction, and the same value again changes nothing.
PriceTrend::Direction UpdatePriceTrend(PriceTrend& trend, quint32 value, std::chrono::seconds now);

inline constexpr std::chrono::seconds kFigureFlash{3}, kBestPriceFlash{2};
// Ends a direction that is older than `lasting`. True when it has ended with this call.
bool expireTrend(PriceTrend& trend, std::chrono::seconds lasting, std::chrono::seconds now);
