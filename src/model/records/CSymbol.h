// An instrument on an exchange.
#pragma once

#include "model/schema/EntitySchema.h"

class CSymbol : public Entity<CSymbol> {
 public:
  QString Symbol, Exchange;
  QString MarketCode, InstrumentType, SymbolName, SymbolShortName, Currency;
  int LotSize = 1;
  QString SpreadTableCode = QStringLiteral("1");
  double ClosingPrice = 0;
  QString Name1, ShortName1, Name2, ShortName2;
  QString SecurityType;  // "OPT" for options
  bool IsSuspended = false;
  double MarketPrice = 0, FaceValue = 0;
  bool IsStampDutyRequired = false, IsGreyMkt = false;
  qint64 ListingDate = 0;
  bool IsOTC = false, IsFractionalShare = false;
  QString MIC, SecurityExchange;
  // Options only
  QString ISIN;  // the underlying's code, when the option came as a contract of its own
  QString UnderlyingName, PutOrCall;
  qint64 ExpiryDate = 0;
  double StrikePrice = 0;

  // From the answer of SYMBOLOPTIONS_LISTSINGLE.
  static CSymbol CreateFromOptionXml(const XmlNode& row);

  // In the user's language.
  const QString& GetName() const;

  // Without a spread table prices stay as they are, and none is on a tick.
  double TickUp(double price, int count) const;
  double TickDown(double price, int count) const;
  bool HasTicks() const;  // false while they are loaded again
  bool IsOnTick(double price) const;
  double GetSpread(double price) const;
  double GetMinPrice() const;

  void Refill(const CSymbol& row);
  void Derive();
  static const EntitySchema<CSymbol>& schema();
};

// What an outside source calls an instrument.
class CSymbolAlias : public Entity<CSymbolAlias> {
 public:
  QString Source, Exchange, Symbol, SecurityType;
  QString AliasSymbol;

  static const EntitySchema<CSymbolAlias>& schema();
};
