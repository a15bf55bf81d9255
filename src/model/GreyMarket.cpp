#include "model/GreyMarket.h"

#include "model/Zone.h"
#include "model/storages/CMainStorage.h"

namespace {

bool isOpenToUser(const CGreyMktBroker& broker) {
  const CMainStorage& model = theModel();
  if (!broker.InternalUse) {
    const CClientGreyMkt* client = model.accounts.GetClientGreyMarket(broker.GMBrk);
    return !client || !client->Blocked;
  }
  const CAccountType* trading = Zone::HongKong.tradingAccount();
  if (!trading) return false;
  const CAccount* account = model.accounts.GetAccount(trading->AccountID);
  return model.system.IsGreyMarketAuthorized(broker.GMBrk, trading->AccountID,
                                             account ? account->HandlingAE : QString());
}

}  // namespace

QStringList greyStocksOfToday() {
  const CMainStorage& model = theModel();
  const QString exchange = QStringLiteral("HKG");
  const CExchangeStatus* trade = model.system.GetExchangeStatus(exchange, QStringLiteral("TRADE"));
  QStringList codes;
  for (const CSymbol* symbol : model.symbols.GetGreyMarketSymbols(exchange))
    if (trade && symbol->ListingDate == trade->Plus1) codes << symbol->Symbol;
  return codes;
}

std::vector<const CGreyMktBroker*> greyBrokersOfUser() {
  std::vector<const CGreyMktBroker*> brokers = theModel().system.GetGreyMarketBrokers();
  std::erase_if(brokers,
                [](const CGreyMktBroker* one) { return !one->Enable || !one->AutoMatch || !isOpenToUser(*one); });
  return brokers;
}
