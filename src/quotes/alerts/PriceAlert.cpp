#include "quotes/alerts/PriceAlert.h"

#include "core/XmlElement.h"
#include "model/InstrumentKey.h"
#include "model/MarketTime.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LogonChain.h"

namespace {

QString requestAbout(const char* name, const PriceAlert& alert) {
  return XmlElement(name)
      .attr("AccountID", alert.AccountID)
      .attr("AccountType", alert.AccountType)
      .attr("Exchange", alert.Exchange)
      .attr("Symbol", alert.Symbol)
      .attr("SeqNo", alert.SeqNo)
      .text();
}

}  // namespace

const CSymbol* instrumentOf(const PriceAlert& alert) { return InstrumentKey{alert.Symbol, alert.Exchange}.loaded(); }

bool isAlertMarket(Zone zone, const QString& exchange) {
  return zone.isHongKong() ? exchange == u"HKG" || isMainland(exchange) : exchange == u"USEX";
}

bool isExpired(const PriceAlert& alert, Zone zone) {
  return isWaiting(alert) && alert.EffectiveDateTo && DateOf(alert.EffectiveDateTo) < tradingDayOf(zone);
}

std::vector<const PriceAlert*> alertsOf(Zone zone) {
  CMainStorage& model = theModel();
  std::vector<const PriceAlert*> alerts;
  for (const PriceAlert& alert : model.accounts.GetTriggerPrices()) {
    if (!isAlertMarket(zone, alert.Exchange)) continue;
    if (!instrumentOf(alert)) model.symbols.RequestSymbol(alert.Symbol, alert.Exchange);
    alerts.push_back(&alert);
  }
  return alerts;
}

QString whyNoAlerts(Zone zone) {
  const CAccountType* account = zone.tradingAccount();
  if (!account) return {};
  const QString missing = theApp().logon().missingData().whyIncomplete("ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID",
                                                                       account->AccountID, account->AccountType);
  return missing.isEmpty() ? textOf(Text::NoRecords) : missing;
}

QString instrumentName(const PriceAlert& alert) {
  const CSymbol* instrument = instrumentOf(alert);
  return instrument ? instrument->GetName() : QString();
}

QString conditionText(const PriceAlert& alert) {
  if (!isAtPrice(alert)) return FormatNumber(alert.Percentage, 2, true) + u'%';
  return textOf(isUpwards(alert) ? Text::AlertIfAtOrAbove : Text::AlertIfAtOrBelow);
}

QString summaryText(const PriceAlert& alert, Zone zone) {
  if (!isAtPrice(alert)) return textOf(Text::PrevClosingPrice) + u',' + FormatNumber(alert.Percentage, 2, true) + u'%';
  const QString price = FormatNumber(alert.Price, zone.priceDecimals(), true);
  return textOf(Text::AlertPrice) + u',' + conditionText(alert) + u',' + price;
}

QString BuildAccountTriggerPriceInsertRequest(const CAccountType& account, const NewAlert& alert) {
  return XmlElement("ACCOUNTTRIGGERPRICE_INSERT")
      .attr("AccountID", account.AccountID)
      .attr("AccountType", account.AccountType)
      .attr("Exchange", alert.exchange)
      .attr("Symbol", alert.symbol)
      .attr("Type", alert.type)
      .attr("Price", alert.price)
      .attr("Percentage", alert.percentage)
      .attr("EffectiveDateTo", alert.effectiveDateTo)
      .attr("TriggerPriceSession", alert.session)
      .attr("TriggerCondition", alert.condition)
      .attr("NotifyByEmail", wireFlag(alert.notifyByEmail))
      .attr("NotifyByGoogleGCM", wireFlag(alert.notifyByApp))
      .attr("Comment", alert.comment)
      .text();
}

QString BuildAccountTriggerPriceDeleteRequest(const PriceAlert& alert) {
  return requestAbout("ACCOUNTTRIGGERPRICE_DELETE", alert);
}

QString BuildAccountTriggerPriceAcknowledgeRequest(const PriceAlert& alert) {
  return requestAbout("ACCOUNTTRIGGERPRICE_ACKNOWLEDGED", alert);
}
