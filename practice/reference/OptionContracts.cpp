#include "practice/reference/OptionContracts.h"

#include <algorithm>
#include <cmath>

#include "core/OptionSymbol.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kMonths = 3;
constexpr int kStrikesEachWay = 3;
constexpr double kVolatility = 0.35;

QDate thirdFriday(int year, int month) {
  const QDate first(year, month, 1);
  return first.addDays((Qt::Friday - first.dayOfWeek() + 7) % 7 + 14);
}

double strikeStep(double price) { return price < 50 ? 2.5 : price < 250 ? 5 : 10; }

// What exercising it would bring now, and more for the time that is left, most of all near the strike.
Price worth(double price, double strike, bool isCall, qint64 days) {
  const double spread = kVolatility * price * std::sqrt(double(days) / 365);
  const double away = (price - strike) / spread;
  const double value =
      std::max(0.0, isCall ? price - strike : strike - price) + 0.4 * spread * std::exp(-away * away / 2);
  return toPrice(std::max(0.01, std::round(value * 100) / 100));
}

}  // namespace

std::vector<Instrument> optionContracts(const Instrument& underlying, QDate after) {
  std::vector<Instrument> contracts;
  const double price = toDouble(underlying.close);
  const double step = strikeStep(price);
  const double middle = std::round(price / step) * step;
  QDate month = after.addDays(1 - after.day());
  for (int found = 0; found < kMonths; month = month.addMonths(1)) {
    const QDate maturity = thirdFriday(month.year(), month.month());
    if (maturity <= after) continue;
    ++found;
    for (int i = -kStrikesEachWay; i <= kStrikesEachWay; ++i) {
      for (const bool isCall : {true, false}) {
        const double strike = middle + i * step;
        const QString date = maturity.toString(u"yyyyMMdd");
        const QString strikeText = QString::number(strike, 'f', 2);
        Instrument contract;
        contract.exchange = underlying.exchange;
        contract.symbol = BuildOptionSymbolCode(underlying.symbol, date, isCall ? u"C"_s : u"P"_s, strikeText);
        contract.type = contract.securityType = u"OPT"_s;
        contract.currency = underlying.currency;
        contract.spreadCode = u"1"_s;
        contract.name = contract.shortName = contract.name1 = contract.name2 =
            u"%1 %2 %3 %4"_s.arg(underlying.symbol, date.mid(2), isCall ? u"C"_s : u"P"_s, strikeText);
        contract.lotSize = 100;
        contract.close = worth(price, strike, isCall, after.daysTo(maturity));
        contract.option = {underlying.symbol, underlying.name, maturity, isCall, toPrice(strike)};
        contracts.push_back(std::move(contract));
      }
    }
  }
  return contracts;
}
