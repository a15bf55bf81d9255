#include "quotes/lists/QuoteColumns.h"

#include "core/Format.h"
#include "model/ModelHost.h"
#include "quotes/feed/StockQuote.h"
#include "quotes/panels/QuoteColours.h"
#include "quotes/panels/StockName.h"
#include "resources/Text.h"

namespace quoteColumn {
namespace {

using Item = CMultiQuoteItem;
using Column = ColumnSpec<Item>;

// Greys all cells of a stale row. Its code and name still change colour when the row is selected.
enum class Part { Name, Figure };
CellTrait<Item> greyIfStale(Part part, CellTrait<Item> trait = {}) {
  return [part, dress = std::move(trait.look)](const Item& item, CellLook& cell) {
    if (dress) dress(item, cell);
    if (!item.shown.isStale) return;
    quoted::showAsStale(cell);
    cell.keepsColours = part == Part::Figure;
  };
}

Column figure(Id id, int title, int width, std::function<QString(const Item&)> text, CellTrait<Item> trait = {}) {
  return {.id = id,
          .title = title,
          .width = width,
          .align = Qt::AlignRight,
          .text = std::move(text),
          .trait = greyIfStale(Part::Figure, std::move(trait))};
}

// With all decimals that a click passes to the order pad.
Column price(Zone zone, Id id, int title, double QuoteFigures::*field, CellTrait<Item> trait = {}) {
  const auto text = [decimals = zone.priceDecimals(), field](const Item& item) {
    return FormatNumber(item.shown.*field, decimals, true);
  };
  return figure(id, title, 70, text, trait);
}

Column queue(Id id, int title, qint64 QuoteFigures::*field) {
  return figure(id, title, 80, [field](const Item& item) { return FormatVolumeShort(item.shown.*field); });
}

auto flashing(PriceTrend Item::*trend) {
  return [trend](const Item& item, CellLook& cell) {
    cell.weight = QFont::Medium;
    const PriceTrend::Direction direction = (item.*trend).direction;
    if (direction == PriceTrend::None) return;
    cell.ground = direction == PriceTrend::Up ? quoted::kRisenSoft : quoted::kFallenSoft;
    cell.keepsColours = true;
  };
}

void gainOrLoss(const Item& item, CellLook& cell) {
  cell.ground = look::kPaper;
  if (item.shown.change == 0) return;
  if (item.shown.change > 0) cell.text.prepend(u'+');
  cell.ink = item.shown.change > 0 ? quoted::kGain : look::kDown;
  cell.weight = QFont::Bold;
}

void removeButton(const Item&, CellLook& cell) {
  cell.kind = CellLook::Kind::Button;
  cell.text = textOf(Text::RemoveButton);
}

QString nameOf(const Item& item) {
  return markSuspended(item.name(ModelHost::current().GetLanguage()), item.isSuspended);
}

void redIfSuspended(const Item& item, CellLook& cell) {
  if (!item.isSuspended) return;
  cell.ink = look::kDown;
  cell.ground = look::kPaper;
  cell.weight = QFont::Bold;
}

}  // namespace

std::vector<Column> all(Zone zone) {
  return {
      {.id = Action, .title = Text::Action, .width = 60, .trait = greyIfStale(Part::Name, removeButton)},
      {.id = Symbol,
       .title = Text::Symbol,
       .width = 70,
       .text = &Item::symbol,
       .trait = greyIfStale(Part::Name),
       .alwaysShown = true},
      {.id = Name,
       .title = Text::SymbolName,
       .width = 190,
       .text = nameOf,
       .trait = greyIfStale(Part::Name, redIfSuspended)},
      price(zone, Nominal, Text::QuoteNominal, &QuoteFigures::nominal, flashing(&Item::nominalTrend)),
      price(zone, Bid, Text::BidCapitals, &QuoteFigures::bid, flashing(&Item::bidTrend)),
      price(zone, Ask, Text::AskCapitals, &QuoteFigures::ask, flashing(&Item::askTrend)),
      queue(BidQueue, Text::BidQueue, &QuoteFigures::bidQueue),
      queue(AskQueue, Text::AskQueue, &QuoteFigures::askQueue),
      price(zone, PreviousClose, Text::PreviousClose, &QuoteFigures::previousClose),
      price(zone, Change, Text::PriceChange, &QuoteFigures::change, gainOrLoss),
      figure(
          ChangePercent, Text::PriceChangePercent, 70,
          [](const Item& item) { return QString(FormatNumber(item.shown.changePercent, 2, true) + u'%'); }, gainOrLoss),
      price(zone, Open, Text::OpenPrice, &QuoteFigures::open),
      price(zone, ClosingPrice, Text::ClosingPx, &QuoteFigures::closingPrice),
      price(zone, High, Text::High, &QuoteFigures::high),
      price(zone, Low, Text::Low, &QuoteFigures::low),
      figure(Volume, Text::Volume, 100, [](const Item& item) { return quotedCount(double(item.shown.volume)); }),
      figure(Turnover, Text::QuoteTurnover, 100, [](const Item& item) { return quotedCount(item.shown.turnover); }),
  };
}

std::vector<Column> ofMainland() {
  std::vector<Column> columns = all(Zone::HongKong);
  std::erase_if(columns, [](const Column& column) { return column.id == ClosingPrice; });
  std::ranges::find(columns, Name, &Column::id)->width = 265;  // room for full names, with "Company Limited"
  return columns;
}

}  // namespace quoteColumn
