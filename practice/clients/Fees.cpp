#include "practice/clients/Fees.h"

#include <cmath>

#include "practice/reference/DataTable.h"

using namespace Qt::StringLiterals;

namespace {

double rounded(double value, const DataRow& fee) {
  const double scale = std::pow(10, fee.number("DecimalPlace"));
  constexpr double kNothing = 1e-6;
  const QString method = fee.text("RoundMethod");
  double result = value * scale;
  if (method == u"U") result = std::ceil(result - kNothing);
  if (method == u"D") result = std::floor(result + kNothing);
  if (method == u"F") result = std::floor(result + 0.5 + kNothing);
  result /= scale;
  const double least = fee.number("MinValue");
  const double most = fee.number("MaxValue");
  if (least != 0 && result < least) return least;
  if (most != 0 && result > most) return most;
  return result;
}

double charge(const DataRow& fee, const Instrument& instrument, double quantity, double consideration) {
  const double rate = fee.number("Value1");
  switch (fee.text("FeeMethod").toInt()) {
    case 1:  // percent of the money
      return rounded(consideration * rate / 100, fee);
    case 3:  // for each lot
      return rounded(quantity / instrument.lotSize * rate, fee);
    case 4:  // for each share
      return rounded(quantity * rate, fee);
    case 9:
      return rounded(rate, fee);
    default:
      qFatal("No fee is worked out by method %s", qPrintable(fee.text("FeeMethod")));
  }
}

}  // namespace

std::vector<Fee> feesOf(const Account& account, const Instrument& instrument, bool isBuy, double quantity,
                        double consideration) {
  std::vector<Fee> fees;
  const QString trade = instrument.isGrey ? u"G"_s : u"R"_s;
  for (const DataRow& row : DataTable::get("account-class-fees").rows()) {
    if (row.text("AccountClassID") != account.classId || row.text("Exchange") != instrument.exchange ||
        row.text("Currency") != instrument.currency || row.text("TradeType") != trade) {
      continue;
    }
    const DataRow& fee = *DataTable::get("fees").find("FeeID", row.text("FeeID"));
    const QString side = fee.text("ApplySide");
    if (side != u"N" && side != (isBuy ? u"B" : u"S")) continue;
    if (fee.is("isStamp", "Y"_L1) && !instrument.isStampDutyDue) continue;
    fees.push_back({fee.text("FeeID"), charge(fee, instrument, quantity, consideration)});
  }
  return fees;
}

double totalOf(const std::vector<Fee>& fees) {
  double total = 0;
  for (const Fee& fee : fees) total += fee.amount;
  return total;
}
