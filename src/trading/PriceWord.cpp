#include "trading/PriceWord.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

struct KnownPriceWord {
  PriceWords from;  // the smallest set that has it
  MarketPriceRequestContext key;
};

QHash<QString, KnownPriceWord> makePriceWords() {
  QHash<QString, KnownPriceWord> words;
  const auto add = [&words](PriceWords from, const QString& trader, const QString& place, int ticks,
                            const QStringList& endings) {
    for (const QString& ending : endings)
      words[trader + place + ending] = {from,
                                        {.NoOfSpread = ticks,
                                         .Side = trader.left(1),
                                         .IsBid = place.contains(u"BID"),
                                         .IsSellHold = trader == u"SH",
                                         .IsSend = !ending.isEmpty(),
                                         .Note = ending == u"SLSEND" ? u"SL"_s : QString()}};
  };
  const QStringList levels{u"BEST"_s, u"2ND"_s, u"3RD"_s, u"4TH"_s, u"5TH"_s}, endings{QString(), u"SEND"_s};
  for (const QString& trader : {u"B"_s, u"S"_s, u"SH"_s}) {
    for (int level = 0; level < levels.size(); ++level)
      for (const QString& book : {u"BID"_s, u"ASK"_s})
        add(PriceWords::Basic, trader, levels[level] + book, level, endings);
    for (const QString& inside : {u"BESTBIDP"_s, u"BESTASKM"_s}) {
      for (const int ticks : {1, 2})
        if (trader != u"SH") add(PriceWords::Basic, trader, inside + QString::number(ticks), -ticks, endings);
      add(PriceWords::WithTenTicks, trader, inside + u"10"_s, -10, endings + QStringList(u"SLSEND"_s));
    }
  }
  for (const QString& outside : {u"BESTBIDM8"_s, u"BESTASKP8"_s}) add(PriceWords::All, u"S"_s, outside, 8, {u"SEND"_s});
  return words;
}

}  // namespace

std::optional<MarketPriceRequestContext> parsePriceWord(const QString& word, PriceWords known) {
  static const QHash<QString, KnownPriceWord> words = makePriceWords();
  const auto found = words.constFind(word);
  return found != words.cend() && found->from <= known ? std::optional(found->key) : std::nullopt;
}
