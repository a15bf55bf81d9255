// An instrument as a window names it, whether it exists or not.
#pragma once

#include <QString>

class CSymbol;
class XmlNode;
struct CApiReplyData;

struct InstrumentKey {
  QString code, exchange;

  static InstrumentKey of(const CSymbol& symbol);
  static InstrumentKey of(const XmlNode& element);           // a request or an answer
  static InstrumentKey askedBy(const CApiReplyData& reply);  // the answer may not say
  // Hong Kong's codes have five figures: "5" is "00005".
  static InstrumentKey typed(const QString& text, const QString& exchange);

  const CSymbol* loaded() const;  // null until the server has told of it
  friend bool operator==(const InstrumentKey&, const InstrumentKey&) = default;
};

// Shanghai and Shenzhen.
bool isMainland(const QString& exchange);
// The user may not trade there.
bool IsRestrictedExchange(const QString& exchange);
