#include "quotes/oddlot/OddLotColumns.h"

#include "model/ModelHost.h"
#include "model/storages/CMainStorage.h"
#include "quotes/panels/QuoteColours.h"
#include "resources/Text.h"

namespace {

QString brokerNumber(const COddLotItem& item) { return QString::number(item.broker); }

QString brokerName(const COddLotItem& item) {
  const CBroker* broker = theModel().system.GetBroker(brokerNumber(item));
  return broker ? broker->GetName(ModelHost::current().GetLanguage()) : QString();
}

}  // namespace

std::vector<ColumnSpec<COddLotItem>> oddLotColumns(BookSide side, OddLotTest canTrade, OddLotTest isWithinLimits,
                                                   OddLotTest isStale) {
  const bool isBid = side == BookSide::Bid;
  const auto button = [=](const COddLotItem& item, CellLook& cell) {
    cell.kind = CellLook::Kind::Button;
    cell.text = textOf(isBid ? Text::Sell : Text::Buy);
    cell.face = isBid ? look::kSell : look::kBuy;
    cell.usable = canTrade(item);
  };
  const auto greyIfStale = [=](const COddLotItem& item, CellLook& cell) {
    if (!isStale(item)) return;
    quoted::showAsStale(cell);
    cell.ground = QColor();  // that of the row, which is grey as well; "{}" would be Qt::color0, a white
  };
  const auto price = [=](const COddLotItem& item, CellLook& cell) {
    cell.weight = QFont::Medium;
    if (isWithinLimits(item)) cell.ground = isBid ? quoted::kRisenSoft : quoted::kFallenSoft;
    greyIfStale(item, cell);
  };
  return {
      {.id = kOddLotButtonColumn, .title = Text::Action, .width = 50, .trait = button},
      {.id = 1,
       .title = Text::Price,
       .width = 60,
       .align = Qt::AlignRight,
       .text = [](const COddLotItem& item) { return quotedPrice(item.price / 1000.0); },
       .trait = price,
       .alwaysShown = true},
      {.id = 2,
       .title = Text::Qty,
       .width = 60,
       .align = Qt::AlignRight,
       .text = [](const COddLotItem& item) { return quotedCount(item.quantity); },
       .trait = greyIfStale,
       .alwaysShown = true},
      {.id = 3, .title = Text::BrokerId, .width = 70, .text = brokerNumber, .trait = greyIfStale},
      {.id = 4, .title = Text::BrokerName, .width = 120, .text = brokerName, .trait = greyIfStale},
  };
}
