#include "orders/ticket/OptionRequests.h"

#include "core/XmlElement.h"

namespace {

XmlElement onUnderlying(const char* name, const OptionTerms& terms) {
  return XmlElement(name).attr("Exchange", terms.exchange).attr("UnderlyingSymbol", terms.underlying);
}

XmlElement onMaturity(const char* name, const OptionTerms& terms) {
  return onUnderlying(name, terms).attr("MaturityDate", terms.maturity);
}

XmlElement onPutOrCall(const char* name, const OptionTerms& terms) {
  return onMaturity(name, terms).attr("PutOrCall", terms.putOrCall);
}

}  // namespace

QString BuildSymbolOptionsListSearch(const OptionTerms& terms) {
  return onUnderlying("SYMBOLOPTIONS_LISTSEARCH", terms).text();
}

QString BuildSymbolOptionsListByMaturityDate(const OptionTerms& terms) {
  return onUnderlying("SYMBOLOPTIONS_LISTBYMATURITYDATE", terms).text();
}

QString BuildSymbolOptionsListByPutOrCall(const OptionTerms& terms) {
  return onMaturity("SYMBOLOPTIONS_LISTBYPUTORCALL", terms).text();
}

QString BuildSymbolOptionsListByStrikePrice(const OptionTerms& terms) {
  return onPutOrCall("SYMBOLOPTIONS_LISTBYSTRIKEPRICE", terms).text();
}

QString BuildSymbolOptionsListSingle(const OptionTerms& terms) {
  return onPutOrCall("SYMBOLOPTIONS_LISTSINGLE", terms).attr("StrikePrice", terms.strike).text();
}
