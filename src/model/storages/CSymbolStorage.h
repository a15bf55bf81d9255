// The instruments that the client has met, the ticks that their prices move in, and their names with outside sources.
#pragma once

#include <QHash>
#include <QSet>

#include "model/records/CSpreadTable.h"
#include "model/records/CSymbol.h"
#include "model/routing/ReplyTable.h"
#include "model/schema/RecordMap.h"
#include "net/CApiProcessor.h"

class CMainStorage;

class CSymbolStorage : public CApiProcessor {
 public:
  explicit CSymbolStorage(CMainStorage& model);
  ~CSymbolStorage() override;

  void RequestAll();
  // Requests an unknown instrument, once. Its arrival is reported in ModelChanges::instruments.
  void RequestSymbol(const QString& symbol, const QString& exchange);
  // Requests the known instruments of a zone again: their closing prices change at the day's end.
  void RequestZone(const QString& zone);
  void Clear();
  static const ReplyTable<CSymbolStorage>& filings();

  // Null when there is none.
  const CSymbol* GetSymbol(const QString& symbol, const QString& exchange) const;
  const CSpreadTable* GetSpreadTable(const QString& spreadTableCode, const QString& exchange) const;
  // All valid prices of one of Hong Kong's tables, in thousandths.
  const std::vector<int>* GetHkSpreadSteps(const QString& spreadTableCode) const;
  bool HasSymbolAlias(const QString& exchange, const QString& symbol, const QString& securityType) const;
  std::vector<const CSymbol*> GetGreyMarketSymbols(const QString& exchange) const;

  // Filing of replies and pushes
  void AddSymbol(const RowOf<CSymbol>& row);
  void AddOptionSymbol(const XmlNode& answer);
  void AddSymbolAliasRow(const RowOf<CSymbolAlias>& row);
  void ParseSpreadTables(const CApiReplyData& reply);

  // Changes of single aliases. An instrument that is called by its own code has none.
  void ChangeSymbolAlias(const QString& source, const QString& exchange, const QString& symbol,
                         const QString& securityType, const QString& alias);
  void RemoveSymbolAlias(const QString& source, const QString& exchange, const QString& symbol,
                         const QString& securityType);

 private:
  using SymbolExchangePair = std::pair<QString, QString>;
  using TableKey = std::pair<QString, QString>;  // exchange and table code

  void BuildHkSpreadSteps();

  CMainStorage& model_;
  RecordMap<CSymbol, &CSymbol::Symbol, &CSymbol::Exchange> symbols_;
  QSet<SymbolExchangePair> PendingRequests;
  // Dropped tables stay as empty ones: windows keep pointers to them.
  std::map<TableKey, CSpreadTable> spreadTables_;
  std::map<QString, std::vector<int>> hkSpreadSteps_;    // by table code
  QHash<QStringList, QHash<QString, QString>> aliases_;  // exchange, symbol and security type; then the source
};
