// The code and exchange that a window names an instrument by. The instrument may not exist.
#pragma once

#include <QString>

class CSymbol;
class XmlNode;
struct CApiReplyData;

struct InstrumentKey {
  QString code, exchange;

  static InstrumentKey of(const CSymbol& symbol);
  static InstrumentKey of(const XmlNode& element);           // a request or an answer
  static InstrumentKey askedBy(const CApiReplyData& reply);  // from the request: the answer may lack it
  // Hong Kong's codes have five figures: "5" is "00005".
  static InstrumentKey typed(const QString& text, const QString& exchange);

  const CSymbol* loaded() const;  // null until the server has sent it
  friend bool operator==(const InstrumentKey&, const InstrumentKey&) = default;
};

// Shanghai and Shenzhen.
bool isMainland(const QString& exchange);
// True when the user may not trade on the exchange.
bool IsRestrictedExchange(const QString& exchange);
