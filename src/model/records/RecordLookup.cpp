#include "model/records/RecordLookup.h"

#include "model/storages/CMainStorage.h"

const CExchange* lookUpExchange(const QString& exchange) {
  const CMainStorage* model = CMainStorage::instance();
  return model ? model->system.GetExchange(exchange) : nullptr;
}

const CGreyMktBroker* lookUpGreyMarketBroker(const QString& gmBrk) {
  const CMainStorage* model = CMainStorage::instance();
  return model ? model->system.GetGreyMarketBroker(gmBrk) : nullptr;
}

const CombinedOrder* lookUpOrderGroup(const QString& rOrderNo) {
  const CMainStorage* model = CMainStorage::instance();
  return model ? model->orders.GetOrderGroup(rOrderNo) : nullptr;
}

const CSpreadTable* lookUpSpreadTable(const QString& spreadTableCode, const QString& exchange) {
  const CMainStorage* model = CMainStorage::instance();
  return model ? model->symbols.GetSpreadTable(spreadTableCode, exchange) : nullptr;
}
