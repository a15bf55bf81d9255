#include "practice/clients/Accounts.h"

#include <QJsonArray>

#include <algorithm>

#include "practice/reference/DataTable.h"

using namespace Qt::StringLiterals;

namespace {

// The texts of an account that can change, and their names in the saved state.
struct SavedText {
  const char* name;
  QString Account::*member;
};
constexpr SavedText kTexts[] = {
    {"restriction", &Account::restriction}, {"statusFlag", &Account::statusFlag},
    {"status", &Account::status},           {"bcan", &Account::bcan},
    {"language", &Account::language},       {"confirmationChannel", &Account::confirmationChannel},
    {"notifyType", &Account::notifyType},
};

}  // namespace

Account::Account(const DataRow& row)
    : clientCode(row.text("ClientCode")),
      id(row.text("AccountID")),
      type(row.text("AccountType")),
      isGlobal(row.is("IsGlobal", "Y"_L1)),
      isMargin(row.is("MarginableAccount", "Y"_L1)),
      name(row.text("AcctName")),
      nature(row.text("AccountNature")),
      businessNature(row.text("BusinessNature")),
      handlingAe(row.text("HandlingAE")),
      status(row.text("AccountTypeStatus")),
      classId(row.text("AccountClassID")),
      bcan(row.text("BCAN")),
      restriction(row.text("Restriction")),
      statusFlag(24, u'N'),
      creditLimit(row.number("CreditLimit")) {
  quotes.isActive = row.is("UsQuotes", "live"_L1);
  quotes.isRenewalDue = row.is("UsQuotes", "renew"_L1);
  for (const char* currency : {"HKD", "CNY", "USD"}) {
    const double amount = row.number(currency);
    if (amount != 0 || baseCurrency() == QLatin1StringView(currency)) {
      cash[QLatin1StringView(currency)] = {.opening = amount, .ledger = amount};
    }
  }
}

void Account::startDay() {
  for (auto& [currency, money] : cash) money = {.opening = money.ledger, .ledger = money.ledger};
  std::erase_if(holdings, [](const auto& entry) { return entry.second.ledger == 0; });
  for (auto& [key, holding] : holdings) {
    holding.opening = holding.ledger;
    holding.held = 0;
  }
}

Accounts::Accounts() {
  for (const DataRow& row : DataTable::get("accounts").rows()) accounts_.emplace_back(row);
  for (const DataRow& row : DataTable::get("holdings").rows()) {
    const double quantity = row.number("Quantity");
    find(row.text("AccountID"), row.text("AccountType"))->holdings[{row.text("Exchange"), row.text("Symbol")}] = {
        .opening = quantity, .ledger = quantity, .averageCost = row.number("AvgCost")};
  }
}

Account* Accounts::find(const QString& id, const QString& type) {
  const auto at = std::find_if(accounts_.begin(), accounts_.end(),
                               [&](const Account& account) { return account.id == id && account.type == type; });
  return at == accounts_.end() ? nullptr : &*at;
}

std::vector<Account*> Accounts::ofClient(const QString& clientCode) {
  std::vector<Account*> found;
  for (Account& account : accounts_) {
    if (account.clientCode == clientCode) found.push_back(&account);
  }
  return found;
}

QJsonObject Accounts::save() const {
  QJsonObject all;
  for (const Account& account : accounts_) {
    QJsonObject cash;
    for (const auto& [currency, money] : account.cash) {
      cash.insert(currency, QJsonArray{money.opening, money.ledger, money.cashIn, money.cashOut});
    }
    QJsonArray holdings;
    for (const auto& [key, holding] : account.holdings) {
      holdings.append(
          QJsonArray{key.exchange, key.symbol, holding.opening, holding.ledger, holding.averageCost, holding.profit});
    }
    QJsonObject services;
    for (const auto& [id, service] : account.services) {
      services.insert(id, QJsonArray{service.status, service.remark, service.hasNews, service.appliedAt});
    }
    const QuotePlan& plan = account.quotes;
    QJsonObject state{
        {"cash", cash},
        {"holdings", holdings},
        {"services", services},
        {"quotes", QJsonArray{plan.isActive, plan.isRenewalDue, plan.freeMonths, plan.earnedMonths, plan.expiry}}};
    for (const SavedText& text : kTexts) state.insert(QLatin1StringView(text.name), account.*text.member);
    all.insert(account.id + u'/' + account.type, state);
  }
  return all;
}

void Accounts::load(const QJsonObject& saved) {
  for (Account& account : accounts_) {
    const QJsonObject state = saved.value(account.id + u'/' + account.type).toObject();
    if (state.isEmpty()) continue;
    for (const SavedText& text : kTexts) account.*text.member = state[QLatin1StringView(text.name)].toString();
    const QJsonArray plan = state["quotes"].toArray();
    account.quotes = {plan[0].toBool(), plan[1].toBool(), plan[2].toInt(), plan[3].toInt(), plan[4].toString()};
    account.services.clear();
    const QJsonObject services = state["services"].toObject();
    for (auto entry = services.begin(); entry != services.end(); ++entry) {
      const QJsonArray service = entry.value().toArray();
      account.services[entry.key()] = {service[0].toString(), service[1].toString(), service[2].toBool(),
                                       service[3].toString()};
    }
    account.cash.clear();
    const QJsonObject cash = state["cash"].toObject();
    for (auto entry = cash.begin(); entry != cash.end(); ++entry) {
      const QJsonArray money = entry.value().toArray();
      account.cash[entry.key()] = {.opening = money[0].toDouble(),
                                   .ledger = money[1].toDouble(),
                                   .cashIn = money[2].toDouble(),
                                   .cashOut = money[3].toDouble()};
    }
    account.holdings.clear();
    for (const QJsonValue& value : state["holdings"].toArray()) {
      const QJsonArray holding = value.toArray();
      account.holdings[{holding[0].toString(), holding[1].toString()}] = {.opening = holding[2].toDouble(),
                                                                          .ledger = holding[3].toDouble(),
                                                                          .averageCost = holding[4].toDouble(),
                                                                          .profit = holding[5].toDouble()};
    }
  }
}
