#include "model/storages/CSymbolStorage.h"

#include <QDebug>

#include "core/Format.h"
#include "core/XmlElement.h"
#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"

namespace {

constexpr size_t mostSpreadSteps = 200'000;

// The limit is far above any price, and twice its value still fits an int.
int inThousandths(double price) { return int(std::clamp<qint64>(PriceToScaledInt(price) / 10, 0, 1'000'000'000)); }

// Each price from the first band's start up to the last one's end.
std::vector<int> stepsOf(const CSpreadTable& table) {
  std::vector<int> steps;
  if (table.GetRows().empty()) return steps;
  int price = 0;
  for (const CSpread& band : table.GetRows()) {
    const int end = inThousandths(band.ToPrice);
    const int step = inThousandths(band.SpreadValue);
    // A tick below a thousandth gives no steps.
    for (price = inThousandths(band.FromPrice); price < end && step > 0; price += step) {
      if (steps.size() == mostSpreadSteps) {
        qWarning() << "Spread table" << band.SpreadTableCode << "has too many prices to list";
        return steps;
      }
      steps.push_back(price);
    }
  }
  steps.push_back(price);
  return steps;
}

}  // namespace

CSymbolStorage::CSymbolStorage(CMainStorage& model) : model_(model) {}
CSymbolStorage::~CSymbolStorage() = default;

const ReplyTable<CSymbolStorage>& CSymbolStorage::filings() {
  using S = CSymbolStorage;
  static const ReplyTable<CSymbolStorage> table = {
      {{"SYMBOL_LISTSINGLE"}, answer(&S::AddSymbol)},
      {{"SYMBOL_LIST_SELECTED", "SYMBOL_GREYMARKET_LISTALL"}, eachRow(&S::AddSymbol)},
      {{"SYMBOLOPTIONS_LISTSINGLE"}, answer(&S::AddOptionSymbol)},
      {{"SYMBOLALIAS_LISTALL"}, eachRow(&S::AddSymbolAliasRow)},
      {{"SPREADTABLE_LISTALL"}, whole(&S::ParseSpreadTables)},
  };
  return table;
}

void CSymbolStorage::RequestAll() {
  model_.Ask(XmlElement("SYMBOLALIAS_LISTALL").text());
  model_.Ask(XmlElement("SPREADTABLE_LISTALL").text());
  model_.Ask(XmlElement("SYMBOL_GREYMARKET_LISTALL").attr("Exchange", "HKG").text());
}

void CSymbolStorage::RequestSymbol(const QString& symbol, const QString& exchange) {
  if (PendingRequests.contains({symbol, exchange})) return;
  if (SendRequest(BuildSymbolListSingleRequest(symbol, exchange))) PendingRequests.insert({symbol, exchange});
}

void CSymbolStorage::RequestZone(const QString& zone) {
  for (const CSymbol& symbol : symbols_) {
    const CExchange* exchange = model_.system.GetExchange(symbol.Exchange);
    const bool isOption = symbol.ExpiryDate;  // requested by its terms, when the user chooses one
    if (exchange && exchange->Zone == zone && !isOption) RequestSymbol(symbol.Symbol, symbol.Exchange);
  }
}

void CSymbolStorage::Clear() {
  symbols_.clear();
  PendingRequests.clear();
  for (auto& [key, table] : spreadTables_) table.Clear();
  aliases_.clear();
}

const CSymbol* CSymbolStorage::GetSymbol(const QString& symbol, const QString& exchange) const {
  return symbols_.find(symbol, exchange);
}

const CSpreadTable* CSymbolStorage::GetSpreadTable(const QString& spreadTableCode, const QString& exchange) const {
  const auto table = spreadTables_.find({exchange, spreadTableCode});
  return table == spreadTables_.end() || table->second.GetRows().empty() ? nullptr : &table->second;
}

const std::vector<int>* CSymbolStorage::GetHkSpreadSteps(const QString& spreadTableCode) const {
  const auto steps = hkSpreadSteps_.find(spreadTableCode);
  return steps == hkSpreadSteps_.end() || steps->second.empty() ? nullptr : &steps->second;
}

bool CSymbolStorage::HasSymbolAlias(const QString& exchange, const QString& symbol, const QString& securityType) const {
  return aliases_.contains({exchange, symbol, securityType});
}

std::vector<const CSymbol*> CSymbolStorage::GetGreyMarketSymbols(const QString& exchange) const {
  std::vector<const CSymbol*> symbols;
  for (const CSymbol& symbol : symbols_)
    if (symbol.IsGreyMkt && symbol.Exchange == exchange) symbols.push_back(&symbol);
  return symbols;
}

void CSymbolStorage::AddSymbol(const RowOf<CSymbol>& row) {
  const CSymbol& symbol = symbols_.fill(row);
  model_.changes.instruments.push_back(&symbol);
  PendingRequests.remove({symbol.Symbol, symbol.Exchange});
}

void CSymbolStorage::AddOptionSymbol(const XmlNode& answer) {
  CSymbol option = CSymbol::CreateFromOptionXml(answer);
  if (!GetSymbol(option.Symbol, option.Exchange))
    model_.changes.instruments.push_back(&symbols_.fill(std::move(option)));
}

void CSymbolStorage::AddSymbolAliasRow(const RowOf<CSymbolAlias>& row) {
  if (row->AliasSymbol != row->Symbol)
    aliases_[{row->Exchange, row->Symbol, row->SecurityType}][row->Source] = row->AliasSymbol;
}

void CSymbolStorage::ChangeSymbolAlias(const QString& source, const QString& exchange, const QString& symbol,
                                       const QString& securityType, const QString& alias) {
  if (alias == symbol)
    RemoveSymbolAlias(source, exchange, symbol, securityType);
  else
    aliases_[{exchange, symbol, securityType}][source] = alias;
}

void CSymbolStorage::RemoveSymbolAlias(const QString& source, const QString& exchange, const QString& symbol,
                                       const QString& securityType) {
  const auto aliases = aliases_.find({exchange, symbol, securityType});
  if (aliases == aliases_.end()) return;
  aliases->remove(source);
  if (aliases->isEmpty()) aliases_.erase(aliases);
}

void CSymbolStorage::ParseSpreadTables(const CApiReplyData& reply) {
  if (!reply.element.is("ANSWERS")) return;
  const auto rows = rowsOf<CSpread>(reply);
  for (const auto& row : rows) spreadTables_[{row->Exchange, row->SpreadTableCode}].Clear();
  for (const auto& row : rows) spreadTables_[{row->Exchange, row->SpreadTableCode}].AddRow(*row);
  BuildHkSpreadSteps();
}

void CSymbolStorage::BuildHkSpreadSteps() {
  for (const auto& [key, table] : spreadTables_)
    if (key.first == u"HKG") hkSpreadSteps_[key.second] = stepsOf(table);
}
