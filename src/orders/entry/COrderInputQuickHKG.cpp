#include "orders/entry/COrderInputQuickHKG.h"

#include "controls/button/CLinkButton.h"
#include "orders/entry/OrderButton.h"
#include "orders/entry/PadGrid.h"
#include "orders/entry/PadParts.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

namespace {

const PadSpec kQuickPad{
    .title = Text::PlaceOrderStyle3Title,
    .rules = &kQuickPadRules,
    .band = {.percentExchanges = {u"SSE"_s}},
    .symbolLength = 5,
    .bracketsKeys = true,
    .unknownWords = {u"LOCKORDERTYPE"_s, u"FOCORDTYPE"_s},
};

}  // namespace

COrderInputQuickHKG::COrderInputQuickHKG() : COrderTicketView(kQuickPad) {
  PadGrid grid(padGrid(*this));
  grid.addSymbol(fields_.at(PadField::Symbol), targetButtons_[BuySide], targetButtons_[SellSide]);
  grid.addName(nameLabel_, currencyLabel_);
  grid.addNumber(fields_.at(PadField::Price), refreshButton_);
  grid.addNumber(fields_.at(PadField::Quantity), pad::makeBlank());
  grid.addButtons({orderButtons_[BuySide], orderButtons_[SellSide]}, {clearButton_});
  orderTabs({}, {});
}

// The price that was handed over may be old by now.
void COrderInputQuickHKG::orderShown(const OrderFillRequest& order) {
  if (order.price != 0 && order.symbol == GetSymbolText() && !isLocked(PadField::Price)) OnRefreshPrice();
}
