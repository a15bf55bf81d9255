#include "orders/global/GlobalParts.h"

#include "model/records/COrders.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/parts/SymbolEntry.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

PadSpec globalPad(const SubmitRules& rules) {
  return {.zone = Zone::Global,
          .rules = &rules,
          .locks = {.marks = LockStyle::NoMarks},
          .answers = {.repeatsOnDoubleClick = false, .tellsSettlement = true, .prompt = PromptServiceSubscription},
          .bracketsKeys = true};
}

KeyClasses globalKeyClasses() { return {.withModifier = {platform::keys::Space}, .never = {platform::keys::Enter}}; }

LastingExchangeList::LastingExchangeList(COrderTicketView& pad) : ExchangeList(pad) {
  pad.fields().at(PadField::Exchange).clear = {};
}

// Looks the code up again: on another exchange, it names another instrument.
void LastingExchangeList::OnExchangeSelected(bool isAnother) {
  if (!isAnother) return;
  if (auto* symbol = pad_.find<SymbolEntry>()) symbol->lookUpAgain();
  pad_.find<OrderTypeList>()->reset();
}

StopPriceField::StopPriceField(COrderTicketView& pad) : PadPart(pad) {
  pad.fields().addNumber(PadField::StopPrice, Text::StopPrice, pad.zone().priceDecimals(),
                         [this](bool up) { StepStopPrice(up); });
}

void StopPriceField::StepStopPrice(bool up) {
  pad_.fields().at(PadField::StopPrice).number->stepByTick(pad_.symbol(), up, pad_.ticket().latestPrice());
}

// Clears the stop price: that of the old instrument could set off the order for the new one at once.
void StopPriceField::codeTyped() {
  if (pad_.symbol()) pad_.fields().setNumber(PadField::StopPrice, 0);
}

void StopPriceField::orderTypeChanged() {
  pad_.fields().at(PadField::StopPrice).setUsable(isStopOrder(pad_.orderType()));
}

void StopPriceField::orderHandedIn(const OrderFillRequest& order) {
  const bool isStop = isStopOrder(pad_.orderType());
  if (isStop && pad_.fields().isLocked(PadField::Price)) return;
  pad_.fields().setNumber(PadField::StopPrice, isStop && order.copied ? order.copied->TriggerPx : 0);
}

// A price that is left in the closed field is no part of the order.
void StopPriceField::addTo(OrderDraft& order) {
  if (isStopOrder(order.orderType)) order.stopPrice = pad_.fields().number(PadField::StopPrice).value();
}

SessionChoice::SessionChoice(COrderTicketView& pad) : PadPart(pad), list_(new QComboBox(&pad)) {
  pad.texts.items(list_, {Text::NormalSession, Text::AllSession});
  for (const auto& [entry, code] : {std::pair(0, u"N"_s), std::pair(1, u"2"_s)}) list_->setItemData(entry, code);
  pad.fields().add(PadField::Session, Text::Session, list_).clear = [this] { list_->setCurrentIndex(0); };
}

void SessionChoice::orderHandedIn(const OrderFillRequest& order) {
  if (!order.copied || pad_.fields().isLocked(PadField::Session)) return;
  const int asked = list_->findText(order.copied->FormatTradingSession());
  if (asked >= 0) list_->setCurrentIndex(asked);
}

SessionList::SessionList(COrderTicketView& pad) : SessionChoice(pad) { pad.fields().addLock(PadField::Session, 0); }
