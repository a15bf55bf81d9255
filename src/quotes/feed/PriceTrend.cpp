#include "quotes/feed/PriceTrend.h"

#include "platform/Clock.h"

std::chrono::seconds trendNow() { return std::chrono::floor<std::chrono::seconds>(platform::steadyNow()); }

PriceTrend::Direction UpdatePriceTrend(PriceTrend& trend, quint32 value, std::chrono::seconds now) {
  if (value == trend.last) return trend.direction;
  trend.direction = trend.last == 0 ? PriceTrend::None : value > trend.last ? PriceTrend::Up : PriceTrend::Down;
  trend.last = value;
  trend.changedAt = now;
  return trend.direction;
}

bool expireTrend(PriceTrend& trend, std::chrono::seconds lasting, std::chrono::seconds now) {
  if (trend.direction == PriceTrend::None || now - trend.changedAt < lasting) return false;
  trend.direction = PriceTrend::None;
  return true;
}
