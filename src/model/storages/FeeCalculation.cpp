#include <QSet>

#include <cmath>
#include <optional>

#include "model/LogOnce.h"
#include "model/Zone.h"
#include "model/storages/CMainStorage.h"

namespace {

// The tolerance for whole cents: as a double, 0.29 is slightly less than 29 cents.
constexpr double tolerance = 0.000001;
// The tolerance for half cents. A levy can truly lie close below one, so only the error of the arithmetic counts.
constexpr double relativeError = 2e-15;

// Empty when the fee can't be calculated: its limits don't apply then.
std::optional<double> rawFee(const CFeeID& fee, const CSymbol& symbol, double quantity, double amount) {
  const char method = fee.FeeMethod.size() == 1 ? fee.FeeMethod[0].toLatin1() : 0;
  switch (method) {
    case '1':
      return fee.Value1 * amount / 100;
    case '2':
      return fee.Value2 == 0 ? std::nullopt : std::optional(amount / fee.Value2 * fee.Value1);
    case '3':
    case '7':
      return symbol.LotSize == 0 ? std::nullopt : std::optional(quantity / symbol.LotSize * fee.Value1);
    case '4':
      return fee.Value1 * quantity;
    case '6':
      return symbol.FaceValue * quantity * fee.Value1 / 100;
    case '9':
      return fee.Value1;
    default:
      logOnce(QStringLiteral("The method of fee %1 is unknown").arg(fee.FeeID), fee.FeeMethod);
      return {};
  }
}

bool isOddLot(const CSymbol& symbol, double quantity) {
  return symbol.LotSize != 0 && std::fmod(std::trunc(quantity), symbol.LotSize) != 0;
}

}  // namespace

double RoundFeeValue(double value, double minimum, double maximum, const QString& method, int decimals) {
  const double factor = std::pow(10, qBound(-9, decimals, 9));
  const double whole = std::trunc(value * factor + std::copysign(tolerance, value));
  const double rest = value * factor - whole;
  if (method == u"U") value = (whole + (rest > tolerance)) / factor;
  if (method == u"D") value = whole / factor;
  if (method == u"F") value = (whole + (rest >= 0.5 - value * factor * relativeError)) / factor;
  if (minimum != 0 && value < minimum) value = minimum;
  if (maximum != 0 && value > maximum) value = maximum;
  return value;
}

std::vector<const CFeeID*> CMainStorage::feesOf(const FeeEnquiry& order, const QString& currency) const {
  const auto own =
      accounts.GetAccountExchangeFees(order.accountId, order.accountType, order.exchange, currency, order.tradeType);
  if (!own.empty()) return own;

  const CAccountType* type = accounts.GetAccountType(order.accountId, order.accountType);
  QString accountClass = type ? type->AccountClassID : QString();
  if (accountClass.isEmpty()) {
    const CExchange* exchange = system.GetExchange(order.exchange);
    const bool isHongKong = exchange && exchange->Zone == Zone::HongKong;
    accountClass = system.GetSystemSettingValue(isHongKong ? "DefaultAccountClassID" : "DefaultAccountClassIDGlobal");
  }
  return system.GetAccountClassFees(accountClass, order.exchange, currency, order.tradeType);
}

COrdersFees CMainStorage::CalculateFees(const FeeEnquiry& order) const {
  COrdersFees fees;
  const CSymbol* symbol = symbols.GetSymbol(order.symbol, order.exchange);
  if (!symbol) return fees;
  const double amount = order.amount != 0 ? order.amount : order.price * order.quantity;
  const QString side = order.isBuy ? QStringLiteral("B") : QStringLiteral("S");

  QSet<QString> counted;
  auto item = fees.items.begin();
  for (const CFeeID* fee : feesOf(order, symbol->Currency)) {
    // A changed fee may stand in the list twice.
    if (counted.contains(fee->FeeID)) continue;
    counted << fee->FeeID;
    if (item == fees.items.end()) {
      logOnce(QStringLiteral("More fees apply on %1 than an estimate has room for").arg(order.exchange));
      break;
    }
    COrdersFees::Item& entry = *item++;
    entry.FeeID = fee->FeeID;
    const bool applies = (fee->ApplySide == u"N" || fee->ApplySide == side) &&
                         (!fee->isStamp || symbol->IsStampDutyRequired) &&
                         (!fee->isExcludeOddLot || !isOddLot(*symbol, order.quantity));
    if (!applies) continue;
    if (const auto raw = rawFee(*fee, *symbol, order.quantity, amount))
      entry.Fee = RoundFeeValue(*raw, fee->MinValue, fee->MaxValue, fee->RoundMethod, fee->DecimalPlace);
    entry.FeeNamed = true;
    fees.TotalFees += entry.Fee;
  }
  return fees;
}
