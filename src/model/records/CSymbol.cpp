#include "model/records/CSymbol.h"

#include "model/ModelHost.h"
#include "model/records/CSpreadTable.h"
#include "model/records/RecordLookup.h"
#include "model/records/RecordText.h"

ENTITY_SCHEMA(CSymbol, KEYS(Symbol, Exchange),
              FIELDS(MarketCode, InstrumentType, SymbolName, SymbolShortName, Currency, SpreadTableCode, Name1,
                     ShortName1, Name2, ShortName2, LotSize, ClosingPrice, MarketPrice, FaceValue, SecurityType,
                     IsGreyMkt, SecurityExchange, MIC, IsOTC, IsFractionalShare),
              DATES(ListingDate), FIELDS(ISIN, PutOrCall, StrikePrice), DATES(ExpiryDate),
              FIELDS(IsSuspended, IsStampDutyRequired))

ENTITY_SCHEMA(CSymbolAlias, KEYS(Source, Exchange, Symbol, SecurityType), FIELDS(AliasSymbol))

CSymbol CSymbol::CreateFromOptionXml(const XmlNode& row) {
  using Self = CSymbol;
  static const Attributes<CSymbol> attributes = {
      FIELDS(Symbol, Exchange, SymbolName, InstrumentType, LotSize, ClosingPrice, IsGreyMkt, IsFractionalShare, IsOTC,
             MIC, SecurityExchange),
      FIELD_AS(UnderlyingSymbol, ISIN), FIELDS(UnderlyingName, PutOrCall, StrikePrice),
      DATE_AS(MaturityDate, ExpiryDate), DATES(ListingDate)};
  CSymbol option;
  readAttributes(option, row, attributes);
  option.SymbolShortName = option.SymbolName;
  option.MarketCode = QStringLiteral("MAIN");
  option.Currency = QStringLiteral("USD");
  option.SecurityType = QStringLiteral("OPT");
  return option;
}

void CSymbol::Derive() {
  if (SecurityType == QLatin1String("OPT")) return;
  ISIN.clear();
  PutOrCall.clear();
  StrikePrice = 0;
  ExpiryDate = 0;
}

void CSymbol::Refill(const CSymbol& row) {
  const CSymbol before = *this;
  Entity::Refill(row);
  if (SecurityType == QLatin1String("OPT")) return;
  // Rows of other types lack an option's terms, so the known ones stay.
  ISIN = before.ISIN;
  PutOrCall = before.PutOrCall;
  StrikePrice = before.StrikePrice;
  ExpiryDate = before.ExpiryDate;
}

const QString& CSymbol::GetName() const {
  return localText(ModelHost::current().GetLanguage(), SymbolShortName, Name1, Name2);
}

double CSymbol::TickUp(double price, int count) const { return TickUpOnTable(SpreadTableCode, Exchange, price, count); }

double CSymbol::TickDown(double price, int count) const {
  return TickDownOnTable(SpreadTableCode, Exchange, price, count);
}

bool CSymbol::HasTicks() const { return lookUpSpreadTable(SpreadTableCode, Exchange); }

bool CSymbol::IsOnTick(double price) const {
  const CSpreadTable* table = lookUpSpreadTable(SpreadTableCode, Exchange);
  return table && table->IsOnTick(price);
}

double CSymbol::GetSpread(double price) const {
  const CSpreadTable* table = lookUpSpreadTable(SpreadTableCode, Exchange);
  return table ? table->GetSpread(price) : 0;
}

double CSymbol::GetMinPrice() const {
  const CSpreadTable* table = lookUpSpreadTable(SpreadTableCode, Exchange);
  return table ? table->GetMinPrice() : 0;
}
