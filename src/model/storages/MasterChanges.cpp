// What the brokerage changes while clients are logged on: the push names a table, the keys of one row and, for some
// tables, the new value. Other rows are asked for again.
#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"

namespace {

struct Change {
  QStringList keys;
  QString value;
};

using Apply = void (*)(CMainStorage& model, const Change& change);

void askForAccount(CMainStorage& model, const Change& change) {
  const QString& accountId = change.keys[0];
  if (model.accounts.GetAccount(accountId)) model.SendRequest(BuildAccountListSingleRequest(accountId));
}

struct Table {
  const char* name;
  Apply changed;
  Apply deleted = nullptr;
};

const Table tables[] = {
    {"AccountConfirmation", askForAccount},
    {"AccountLanguagePreference", askForAccount},
    {"AccountRestriction", askForAccount},
    {"AccountSpecialFees", askForAccount},
    {"AccountTypeRestriction",
     [](CMainStorage& model, const Change& change) {
       if (CAccountType* type = model.accounts.GetAccountType(change.keys[0], change.keys[1]))
         type->Restriction = change.value;
     }},
    {"Symbol",
     [](CMainStorage& model, const Change& change) {
       model.SendRequest(BuildSymbolListSingleRequest(change.keys[1], change.keys[0]));
     }},
    {"ErrorLib",
     [](CMainStorage& model, const Change& change) {
       model.SendRequest(BuildErrorLibListSingleRequest(change.keys[0]));
     },
     [](CMainStorage& model, const Change& change) { model.system.RemoveErrorLib(change.keys[0]); }},
    {"GreyMktBroker",
     [](CMainStorage& model, const Change& change) {
       model.SendRequest(BuildGreyMktBrokerListSingleRequest(change.keys[0]));
     },
     [](CMainStorage& model, const Change& change) { model.system.RemoveGreyMarketBroker(change.keys[0]); }},
    {"GreyMktAuthorized",
     [](CMainStorage& model, const Change& change) {
       model.system.AddGreyMarketAuthorizedChange(change.keys[1], change.keys[0], change.keys[2]);
     },
     [](CMainStorage& model, const Change& change) {
       model.system.RemoveGreyMarketAuthorized(change.keys[1], change.keys[0], change.keys[2]);
     }},
    {"Fees",
     [](CMainStorage& model, const Change& change) { model.SendRequest(BuildFeesListSingleRequest(change.keys[0])); }},
    {"AccountClassFees",
     [](CMainStorage& model, const Change& change) {
       model.system.AddAccountClassFeeChange(change.keys.mid(0, 4), change.keys[4]);
     },
     [](CMainStorage& model, const Change& change) {
       model.system.RemoveAccountClassFee(change.keys.mid(0, 4), change.keys[4]);
     }},
    {"AccountExchangeFees",
     [](CMainStorage& model, const Change& change) {
       model.accounts.AddAccountExchangeFee(change.keys.mid(0, 5), change.keys[5]);
     },
     [](CMainStorage& model, const Change& change) {
       model.accounts.RemoveAccountExchangeFee(change.keys.mid(0, 5), change.keys[5]);
     }},
    {"SymbolAlias",
     [](CMainStorage& model, const Change& change) {
       model.symbols.ChangeSymbolAlias(change.keys[0], change.keys[1], change.keys[2], change.keys[3], change.value);
     },
     [](CMainStorage& model, const Change& change) {
       model.symbols.RemoveSymbolAlias(change.keys[0], change.keys[1], change.keys[2], change.keys[3]);
     }},
    {"GeneralSettings",
     [](CMainStorage& model, const Change& change) {
       model.system.ChangeGeneralSetting(change.keys[0], change.keys[1], change.value);
     }},
};

void apply(CMainStorage& model, const XmlNode& push, Apply Table::*action) {
  const Change change{
      {push.attr("K1"), push.attr("K2"), push.attr("K3"), push.attr("K4"), push.attr("K5"), push.attr("K6")},
      push.attr("V1")};
  const QString name = push.attr("TBL");
  for (const Table& table : tables)
    if (name == QLatin1String(table.name) && table.*action) (table.*action)(model, change);
}

}  // namespace

void CMainStorage::onMasterChange(const XmlNode& push) { apply(*this, push, &Table::changed); }
void CMainStorage::onMasterDelete(const XmlNode& push) { apply(*this, push, &Table::deleted); }
