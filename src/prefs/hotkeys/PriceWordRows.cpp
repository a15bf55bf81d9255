// A price word is put together: the side, where the price lies, and whether the order is sent at once.
// "B" + "2NDASK" + "SEND". trading/PriceWord.h takes it apart again.
#include "prefs/hotkeys/HotkeyRows.h"
#include "resources/Text.h"

namespace {

constexpr const char* kDepths[] = {"BEST", "2ND", "3RD", "4TH", "5TH", "6TH", "7TH", "8TH", "9TH", "10TH"};
// Order pads know no further depths: the rows for those only keep stored keys.
constexpr int kUsedDepths = 5;

// A price some steps away from the best one
struct Offset {
  enum Pages { All, BuyAndSell, SellOnly };
  const char* ending;
  int caption;
  Pages pages;
};

struct Queue {
  const char* name;
  int column;
  int bestCaption, bestSendCaption;  // those of the further depths follow them in the text table
  Offset offsets[8];
};

constexpr Queue kQueues[] = {
    {"BID",
     0,
     Text::Bid1,
     Text::Bid1Send,
     {{"P1", Text::BestBidPlus1, Offset::BuyAndSell},
      {"P2", Text::BestBidPlus2, Offset::BuyAndSell},
      {"P10", Text::BestBidPlus10, Offset::All},
      {"P1SEND", Text::BestBidPlus1Send, Offset::BuyAndSell},
      {"P2SEND", Text::BestBidPlus2Send, Offset::BuyAndSell},
      {"P10SEND", Text::BestBidPlus10Send, Offset::All},
      {"P10SLSEND", Text::BestBidPlus10SpecialSend, Offset::All},
      {"M8SEND", Text::BestBidMinus8Send, Offset::SellOnly}}},
    {"ASK",
     1,
     Text::Ask1,
     Text::Ask1Send,
     {{"M1", Text::BestAskMinus1, Offset::BuyAndSell},
      {"M2", Text::BestAskMinus2, Offset::BuyAndSell},
      {"M10", Text::BestAskMinus10, Offset::All},
      {"M1SEND", Text::BestAskMinus1Send, Offset::BuyAndSell},
      {"M2SEND", Text::BestAskMinus2Send, Offset::BuyAndSell},
      {"M10SEND", Text::BestAskMinus10Send, Offset::All},
      {"M10SLSEND", Text::BestAskMinus10SpecialSend, Offset::All},
      {"P8SEND", Text::BestAskPlus8Send, Offset::SellOnly}}},
};

// A share of the most that can be bought or sold. Only the small pads have these.
struct Share {
  const char* word;  // before its "B" or "S"
  int buyCaption, sellCaption;
  int column;
};
constexpr Share kShares[] = {
    {"STLMAX", Text::MaxBuyKey, Text::MaxSellKey, 0},
    {"STL12MAX", Text::HalfMaxBuyKey, Text::HalfMaxSellKey, 0},
    {"STL14MAX", Text::QuarterMaxBuyKey, Text::QuarterMaxSellKey, 1},
};

QString prefixOf(PriceKeyPage words) {
  return QLatin1String(words == PriceKeyPage::Buy ? "B" : words == PriceKeyPage::Sell ? "S" : "SH");
}

bool isOnPage(const Offset& offset, PriceKeyPage words) {
  if (offset.pages == Offset::SellOnly) return words == PriceKeyPage::Sell;
  return offset.pages == Offset::All || words != PriceKeyPage::SellHolding;
}

bool hasRealTimeQuotes(const UserRights& rights) {
  return QStringList{"AAStocks", "MegaHub", "ETNet"}.contains(rights.quoteProvider);
}

}  // namespace

HotkeyRows priceWordRows(PriceKeyPage words, const UserRights& rights) {
  const QString prefix = prefixOf(words);
  const bool isOpen = rights.isExpert() || hasRealTimeQuotes(rights);

  // Rows that can be changed are saved. Of the others only the best prices are, and all that an expert has stored.
  HotkeyRows rows;
  const auto add = [&](const QString& word, int caption, int column) -> HotkeyRow& {
    const HotkeyRow::Place place{column, int(rows.size())};
    return rows.emplace_back(
        HotkeyRow{word, caption, place, isOpen ? HotkeyRow::Open : HotkeyRow::Locked, isOpen, true});
  };

  for (const Queue& queue : kQueues) {
    for (int depth = 0; depth < int(std::size(kDepths)); ++depth) {
      HotkeyRow& row = add(prefix + kDepths[depth] + queue.name, queue.bestCaption + depth, queue.column);
      if (depth == 0) {
        row.isSaved = true;
        if (rights.level > 0) row.state = HotkeyRow::Open;
      } else if (depth >= kUsedDepths) {
        row.isSaved = rights.isExpert();
        row.state = HotkeyRow::Hidden;
      }
    }
  }
  for (const Queue& queue : kQueues)
    for (int depth = 0; depth < kUsedDepths; ++depth)
      add(prefix + kDepths[depth] + queue.name + "SEND", queue.bestSendCaption + depth, queue.column);
  for (const Queue& queue : kQueues)
    for (const Offset& offset : queue.offsets)
      if (isOnPage(offset, words)) add(prefix + kDepths[0] + queue.name + offset.ending, offset.caption, queue.column);

  if (words == PriceKeyPage::SellHolding) return rows;
  for (const Share& share : kShares) {
    HotkeyRow& row =
        add(share.word + prefix, words == PriceKeyPage::Buy ? share.buyCaption : share.sellCaption, share.column);
    row.place.heading = Text::Styles4To7;
    if (!isOpen) row.state = HotkeyRow::Hidden;
  }
  return rows;
}
