#include "account/cash/CashRules.h"

#include <QLocale>
#include <QTime>

#include <map>

#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/records/RecordText.h"
#include "model/storages/CSystemStorage.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

QString cutOffText(const QString& hoursAndMinutes, int language) {
  const QTime time = QTime::fromString(hoursAndMinutes.left(5), u"HH:mm");
  if (!time.isValid()) return hoursAndMinutes;
  if (language == 0) return QLocale::c().toString(time, u"hh:mm AP");

  const int hour = (time.hour() + 11) % 12 + 1;
  const QString hours =
      textOf(time.hour() < 12 ? Text::Morning : Text::Afternoon) + QString::number(hour) + textOf(Text::HourUnit);
  return time.minute() == 0 ? hours : hours + QString::number(time.minute()) + textOf(Text::MinuteUnit);
}

QStringList zoneCurrencies(const CSystemStorage& system, Zone zone, bool CZoneCurrency::*isAllowed) {
  QStringList currencies;
  for (const CZoneCurrency* row : system.GetZoneCurrencies(zone))
    if (row->*isAllowed) currencies << row->Currency;
  return currencies;
}

std::vector<const CDepositMethod*> depositMethodsFor(const CSystemStorage& system, const QString& currency) {
  QStringList leftOut{u"5"_s, kOnlinePaymentMethod};
  if (currency != u"HKD") leftOut << u"4"_s;
  std::vector<const CDepositMethod*> methods;
  for (const CDepositMethod& method : system.GetDepositMethods())
    if (!leftOut.contains(method.DepositMethod)) methods.push_back(&method);
  return methods;
}

std::vector<const CBank*> depositBanksFor(const CSystemStorage& system, const QString& currency) {
  const QStringList ids =
      currency == u"HKD" ? QStringList{u"004"_s, u"024"_s, u"033"_s, u"041"_s} : QStringList{u"004"_s, u"033"_s};
  std::vector<const CBank*> banks;
  for (const QString& id : ids)
    if (const CBank* bank = system.GetBank(id)) banks.push_back(bank);
  return banks;
}

const QString& descriptionOf(const CDepositMethod& method, int language) {
  return localText(language, method.Description, method.Description1, method.Description2);
}

QUrl paymentPage(const QString& base, const XmlNode& answer, const QString& accountId, int language) {
  const bool waitsForPayment = answer.attr("Status") == u"0" && answer.attr("DepositMethod") == kOnlinePaymentMethod &&
                               answer.attr("Comment") == kOnlinePaymentComment;
  if (!waitsForPayment) return {};
  const auto encoded = [](const QString& value) { return QString::fromLatin1(QUrl::toPercentEncoding(value)); };
  return QUrl(u"%1?refNo=%2&amount=%3&accountID=%4&lang=%5"_s.arg(
      base, encoded(answer.attr("ReferenceNo")), fixedText(answer.attr("Amount").toDouble(), 2), encoded(accountId),
      localText(language, u"en"_s, u"zh_TW"_s, u"zh_CN"_s)));
}

Withdrawable readWithdrawable(const XmlNode& answer, bool isMarginAccount, Zone zone) {
  const double cash = answer.attr(isMarginAccount ? "AWA" : "MaxWitdraw").toDouble();  // the server's spelling
  const bool showsDebt = isMarginAccount || zone.isGlobal();
  return {.cash = showsDebt ? cash : std::max(cash, 0.0), .onMargin = std::max(answer.attr("MWA").toDouble(), 0.0)};
}

namespace {

struct TransferAccountType {
  const char* code;
  bool mayBeSource = true;
  bool takesUsd = true;
  const char* usualCurrency = "HKD";
};

constexpr TransferAccountType kTransferAccountTypes[] = {
    {"1"},                                  // cash
    {"2"},                                  // custodian
    {"3"},                                  // margin
    {.code = "4", .mayBeSource = false},    // short sell
    {.code = "5", .usualCurrency = "USD"},  // global stock
    {"6"},                                  // futures
    {.code = "7", .takesUsd = false},       // stock options
    {.code = "8", .usualCurrency = "USD"},  // global futures
};

const TransferAccountType* transferTypeOf(const CNorlaAccount& account) {
  for (const TransferAccountType& type : kTransferAccountTypes)
    if (account.AccountType == QLatin1StringView(type.code)) return &type;
  return nullptr;
}

}  // namespace

std::vector<CNorlaAccount> transferAccounts(const std::vector<CNorlaAccount>& all, TransferSide side) {
  std::map<QString, const CNorlaAccount*> ordered;
  for (const CNorlaAccount& account : all) {
    const TransferAccountType* type = transferTypeOf(account);
    if (type && !account.IsSP && (type->mayBeSource || side == TransferSide::Target))
      ordered.emplace(account.AccountType + u'-' + account.AccountNo, &account);
  }
  std::vector<CNorlaAccount> offered;
  for (const auto& [key, account] : ordered) offered.push_back(*account);
  return offered;
}

QStringList transferCurrencies(const CNorlaAccount& account) {
  const TransferAccountType* type = transferTypeOf(account);
  return type && type->takesUsd ? QStringList{u"HKD"_s, u"USD"_s} : QStringList{u"HKD"_s};
}

QString usualTransferCurrency(const CNorlaAccount& account) {
  const TransferAccountType* type = transferTypeOf(account);
  return QString::fromLatin1(type ? type->usualCurrency : "HKD");
}
