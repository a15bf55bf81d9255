#include "quotes/hk/MarketPanel.h"

#include "core/Format.h"
#include "model/ModelHost.h"
#include "quotes/feed/StockQuote.h"
#include "quotes/panels/QuoteColours.h"
#include "resources/Text.h"

namespace {

enum MarketColumn { IndexLabel, IndexFigure, IndexChange, ContractLabel, ContractPrice, PremiumWord, PremiumPoints };

QuoteCell marketFigure(const QString& text) { return {.text = text, .isBold = true}; }

QString turnoverText(double turnover) {
  const ModelHost& host = ModelHost::current();
  const bool isChinese = host.GetLanguage() == 1 || host.GetLanguage() == 2;
  return isChinese ? FormatNumber(turnover / 1e8, 3, true) + u' ' + textOf(Text::HundredMillion)
                   : FormatNumber(turnover / 1e9, 3, true) + QStringLiteral(" B");
}

}  // namespace

MarketPanel::MarketPanel()
    : QuoteTable(2, {{84, Qt::AlignLeft},
                     {90, Qt::AlignRight},
                     {130, Qt::AlignLeft},
                     {84, Qt::AlignLeft},
                     {60, Qt::AlignRight},
                     {48, Qt::AlignRight},
                     {52, Qt::AlignRight}}) {
  setPlain();
  setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}

void MarketPanel::showLabel(int row, int column, int textId) { setCell(row, column, {textOf(textId), look::kInkSoft}); }

void MarketPanel::ShowIndexPanel(const CDistributorThread::IndexValues& values, double turnover) {
  const bool isKnown = values.index > 0;
  QuoteCell change = marketFigure(isKnown ? FormatNumber(values.indexChange, 2, true) : QString());
  if (values.indexChange != 0) {
    change.ink = values.indexChange > 0 ? quoted::kIndexGain : quoted::kIndexLoss;
    change.icon = values.indexChange > 0 ? look::Icon::Up : look::Icon::Down;
  }
  showLabel(0, IndexLabel, Text::Hsi);
  setCell(0, IndexFigure, marketFigure(isKnown ? FormatNumber(values.index, 2, true) : QString()));
  setCell(0, IndexChange, change);
  showLabel(1, IndexLabel, Text::MainBoardTurnover);
  setCell(1, IndexFigure, marketFigure(turnoverText(turnover)));
  showContract(0, Text::Hsif, values.thisMonth, values.index);
  showContract(1, Text::Hsif2, values.nextMonth, values.index);
}

void MarketPanel::showContract(int row, int labelId, double price, double index) {
  showLabel(row, ContractLabel, labelId);
  setCell(row, ContractPrice, marketFigure(price > 0 ? quotedCount(price) : QString()));
  const qint64 points = qint64(price - index);
  const QColor ink = points >= 0 ? quoted::kGain : quoted::kIndexLoss;
  const bool isKnown = price > 0 && index > 0;
  setCell(row, PremiumWord,
          {isKnown ? textOf(points >= 0 ? Text::PremiumShort : Text::DiscountShort) : QString(), ink});
  setCell(row, PremiumPoints, {.text = isKnown ? quotedCount(double(points)) : QString(), .ink = ink, .isBold = true});
}
