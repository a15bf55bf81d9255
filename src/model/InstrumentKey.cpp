#include "model/InstrumentKey.h"

#include <algorithm>

#include "core/XmlNode.h"
#include "model/storages/CMainStorage.h"

namespace {

// News and charts write the market behind a number: "00700.HK". A field may have cut that to "00700.".
QString withoutMarket(const QString& code) {
  const QString number = code.section(u'.', 0, 0);
  return std::ranges::all_of(number, [](QChar c) { return c.isDigit(); }) ? number : code;
}

}  // namespace

InstrumentKey InstrumentKey::of(const CSymbol& symbol) { return {symbol.Symbol, symbol.Exchange}; }

InstrumentKey InstrumentKey::of(const XmlNode& element) { return {element.attr("Symbol"), element.attr("Exchange")}; }

InstrumentKey InstrumentKey::askedBy(const CApiReplyData& reply) {
  return of(reply.requestText ? XmlNode::parse(*reply.requestText) : reply.element);
}

InstrumentKey InstrumentKey::typed(const QString& text, const QString& exchange) {
  // Chinese input methods may write wide digits and letters.
  const QString code = withoutMarket(text.normalized(QString::NormalizationForm_KC).trimmed());
  return {exchange == u"HKG" && !code.isEmpty() ? code.rightJustified(5, u'0') : code, exchange};
}

const CSymbol* InstrumentKey::loaded() const {
  return code.isEmpty() ? nullptr : theModel().symbols.GetSymbol(code, exchange);
}

bool isMainland(const QString& exchange) { return exchange == u"SSE" || exchange == u"SZSE"; }

bool IsRestrictedExchange(const QString& exchange) {
  return std::ranges::any_of(theModel().accounts.GetRestrictedExchanges(),
                             [&](const CUserRestrictedExchange* barred) { return barred->Exchange == exchange; });
}
