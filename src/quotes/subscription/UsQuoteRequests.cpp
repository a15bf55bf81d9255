#include "quotes/subscription/UsQuoteRequests.h"

#include "core/XmlElement.h"

QString BuildClientRtqUseFreeRequest(const QString& accountId) {
  return XmlElement("CLIENTRTQ_USE_FREE").attr("AccountID", accountId).text();
}

QString BuildClientRtqUseQuoteRequest(const QString& accountId, int useCount) {
  return XmlElement("CLIENTRTQ_USE_QUOTE").attr("AccountID", accountId).attr("UseCount", useCount).text();
}

QString BuildUSQuoteLastDateRequest() { return XmlElement("E_US_QUOTE_LAST_DATE").text(); }
