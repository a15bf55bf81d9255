#include "orders/entry/COrderInputQuickHKG.h"

#include "controls/button/CColorButton.h"
#include "controls/button/CLinkButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "model/records/CSymbol.h"
#include "orders/entry/PadGrid.h"
#include "orders/ticket/PadRules.h"
#include "shell/views/FormLayout.h"

namespace {

const PadSpec kQuickPad{
    .title = 400017,
    .rules = &kQuickPadRules,
    .band = {.percentExchanges = {QStringLiteral("SSE")}},
    .symbolLength = 5,
    .unknownWords = {QStringLiteral("LOCKORDERTYPE"), QStringLiteral("FOCORDTYPE")},
};

}  // namespace

COrderInputQuickHKG::COrderInputQuickHKG() : COrderTicketView(kQuickPad) {
  PadGrid grid(padGrid(*this));
  grid.addSymbol(fields_.at(PadField::Symbol), targetButtons_[BuySide], targetButtons_[SellSide]);
  grid.addName(nameLabel_, currencyLabel_);
  grid.addNumber(fields_.at(PadField::Price), refreshButton_);
  grid.addNumber(fields_.at(PadField::Quantity));
  grid.addButtons({orderButtons_[BuySide], orderButtons_[SellSide]}, {clearButton_});
}

void COrderInputQuickHKG::addTo(OrderDraft& order) const {
  if (order.symbol && order.symbol->Exchange == u"SSE") order.orderType = QStringLiteral("EL");
}

// What was handed over may be old by now.
void COrderInputQuickHKG::orderShown(const OrderFillRequest& order) {
  if (order.price != 0) refreshPrice();
}
