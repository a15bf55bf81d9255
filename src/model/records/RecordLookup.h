// What records ask of the storages around them. Null while the storage does not know it.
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
