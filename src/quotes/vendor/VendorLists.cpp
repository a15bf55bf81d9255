#include "quotes/vendor/VendorLists.h"

#include "controls/grid/GridTraits.h"
#include "core/Format.h"
#include "core/Numbers.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

namespace {

using VendorColumn = ColumnSpec<VendorRow>;
constexpr int kAsReceived = -1;

VendorColumn words(int titleId, int width, const QString& field) {
  return {
      .id = titleId, .title = titleId, .width = width, .text = [field](const VendorRow& row) { return row[field]; }};
}

VendorColumn figure(int titleId, int width, const QString& field, int decimals = kAsReceived) {
  VendorColumn column = words(titleId, width, field);
  column.align = Qt::AlignRight;
  column.trait = NumberTrait{};
  if (decimals != kAsReceived)
    column.text = [=](const VendorRow& row) {
      // Adding 0 turns -0 into 0.
      return FormatNumber(RoundToDecimals(leadingDouble(row[field]), decimals) + 0.0, decimals, true);
    };
  return column;
}

VendorColumn change(int titleId, const QString& field, int decimals = kAsReceived) {
  VendorColumn column = figure(titleId, 80, field, decimals);
  column.trait = SignedTrait{};
  return column;
}

bool isOfRegion(const VendorRow& row, int tab, const QString& caption) {
  static const QStringList regions[] = {{"Asia Pacific", "Asia Pacific2"}, {"Europe", "Europe2"}, {"North America"}};
  constexpr int northAmerica = 2;
  if (tab == northAmerica && row[u"IndCode"_s] == u"NASDAQ") return false;
  return row[u"IndCont"_s] == caption || regions[tab].contains(row[u"IndCont"_s]);
}

}  // namespace

const VendorList& worldIndices() {
  const QString path = u"GlobalMarket/xml_WorldIndices.asp?LangId="_s;
  static const VendorList list{
      Text::WorldIndices,
      "Global Indices View",
      {"IndicesData", "Indices"},
      {{Text::AsiaPacific, path}, {Text::Europe, path}, {Text::NorthAmerica, path}},
      {words(Text::Country, 90, "IndCtry"), words(Text::Index, 160, "IndName"), figure(Text::Last, 80, "IndValue"),
       change(Text::PriceChange, "IndChange"), change(Text::PriceChangePercent, "IndPerChange", 2)},
      isOfRegion};
  return list;
}

const VendorList& localIndices() {
  const QString path = u"MarketData/xml_LocalIndices.asp?LangId="_s;
  static const VendorList list{
      Text::LocalIndices,
      "Local Indices View",
      {"IndicesData", "Indices"},
      {{Text::FlagshipIndexes, path},
       {Text::BenchmarkIndexes, path},
       {Text::ThematicIndexes, path},
       {Text::StrategyIndexes, path},
       {Text::CrossMarketIndexes, path}},
      {words(Text::Index, 280, "IndName"), figure(Text::Last, 80, "IndValue"), change(Text::PriceChange, "IndChange"),
       change(Text::PriceChangePercent, "IndPerChange", 2), figure(Text::High, 80, "IndHigh"),
       figure(Text::Low, 80, "IndLow")},
      [](const VendorRow& row, int, const QString& caption) { return row[u"IndGrp"_s] == caption; }};
  return list;
}

const VendorList& topTen() {
  const QString path = u"MarketData/xml_MostActiveStock.asp?LactType=%1&Lnum=10&LangId="_s;
  static const VendorList list{Text::Top10Title,
                               "Top Ten View",
                               {"ActStkData", "ActStk"},
                               {{Text::Gain, path.arg("RIS")},
                                {Text::Loss, path.arg("FAL")},
                                {Text::RankTurnover, path.arg("TOR")},
                                {Text::RankVolume, path.arg("VOL")}},
                               {words(Text::Symbol, 70, "StkCode"), words(Text::SymbolName, 130, "StkName"),
                                figure(Text::RankPrice, 80, "ActPrice", 3), figure(Text::High, 80, "ActHigh", 3),
                                figure(Text::Low, 80, "ActLow", 3), figure(Text::PreviousClose, 70, "ActPrvPrice", 3),
                                change(Text::PriceChangePercent, "ActPerChange", 2),
                                figure(Text::QuoteTurnover, 100, "ActOver", 0), figure(Text::Volume, 100, "ActVol", 0)},
                               [](const VendorRow&, int, const QString&) { return true; }};
  return list;
}
