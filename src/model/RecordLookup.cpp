#include "model/RecordLookup.h"

const CExchange* lookUpExchange(const QString&) { return nullptr; }
const CGreyMktBroker* lookUpGreyMarketBroker(const QString&) { return nullptr; }
const CSpreadTable* lookUpSpreadTable(const QString&, const QString&) { return nullptr; }
