// A price alert as the server keeps it: the meaning of its codes, its words, and the requests that change it.
#pragma once

#include <vector>

#include "model/Zone.h"
#include "model/records/AccountRecords.h"

class CSymbol;

using PriceAlert = CAccountTriggerPrice;

// True for an alert at a price, false for one on a change against the closing price.
inline bool isAtPrice(const PriceAlert& alert) { return alert.Type == u"0"; }
inline bool isUpwards(const PriceAlert& alert) { return alert.TriggerCondition == u"0"; }
inline bool isWaiting(const PriceAlert& alert) { return alert.Status == u"0"; }
bool isExpired(const PriceAlert& alert, Zone zone);  // it still waits, but its last day has passed
inline bool hasTriggered(const PriceAlert& alert) { return alert.Status == u"1"; }
inline bool isAcknowledged(const PriceAlert& alert) { return alert.Status == u"2"; }

// Of the global markets, only the US have alerts.
bool isAlertMarket(Zone zone, const QString& exchange);
// The alerts of all accounts of the user. Requests the instruments that are not known yet.
std::vector<const PriceAlert*> alertsOf(Zone zone);

// The text in place of an empty list of alerts.
QString whyNoAlerts(Zone zone);

// Null, and empty, until the server has sent the instrument.
const CSymbol* instrumentOf(const PriceAlert& alert);
QString instrumentName(const PriceAlert& alert);
QString conditionText(const PriceAlert& alert);
// "Price,If Price >=,12.340" or "Prev. Closing Price,5.00%"
QString summaryText(const PriceAlert& alert, Zone zone);

// What the user has entered, as the request carries it.
struct NewAlert {
  QString exchange, symbol;
  QString type, price, percentage;
  QString effectiveDateTo, session, condition;
  bool notifyByEmail = false, notifyByApp = false;
  QString comment;
};

QString BuildAccountTriggerPriceInsertRequest(const CAccountType& account, const NewAlert& alert);
QString BuildAccountTriggerPriceDeleteRequest(const PriceAlert& alert);
QString BuildAccountTriggerPriceAcknowledgeRequest(const PriceAlert& alert);
