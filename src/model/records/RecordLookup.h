// Look-ups that records make in the storages. Null when the storage has no such record.
#pragma once

#include <QString>

class CExchange;
class CGreyMktBroker;
class CSpreadTable;
class CombinedOrder;

const CExchange* lookUpExchange(const QString& exchange);
const CGreyMktBroker* lookUpGreyMarketBroker(const QString& gmBrk);
const CombinedOrder* lookUpOrderGroup(const QString& rOrderNo);
const CSpreadTable* lookUpSpreadTable(const QString& spreadTableCode, const QString& exchange);
