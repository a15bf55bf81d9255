#include "orders/global/SecondLegPrices.h"

#include "orders/pad/BoundKeys.h"
#include "orders/pad/COrderTicketView.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"

namespace {

constexpr PadField kLegPrices[] = {PadField::TriggerPrice, PadField::OcoPrice};

}  // namespace

SecondLegPrices::SecondLegPrices(COrderTicketView& pad) : PadPart(pad) {
  for (const PadField field : kLegPrices) {
    const auto step = [this, field](bool up) {
      pad_.fields().at(field).number->stepByTick(pad_.symbol(), up, pad_.ticket().latestPrice());
    };
    pad.fields().addNumber(field, field == PadField::OcoPrice ? Text::ModifyOrderPriceTo : Text::TriggerPrice,
                           pad.zone().priceDecimals(), step);
  }
  pad.fields().at(PadField::OcoPrice).clear = {};  // kept when the pad is cleared, as long as its instrument stays
}

void SecondLegPrices::instrumentGone() {
  for (const PadField field : kLegPrices) pad_.fields().setNumber(field, 0);
}

// The key that clears a field reaches the second price, though clearing the pad does not.
bool SecondLegPrices::takeKey(const QKeyEvent& key) {
  if (pad_.fields().focused() != PadField::OcoPrice) return false;
  if (pad_.zone().keyAction(MakeKeystrokeName(key, needsModifier(key))) != u"CLEARFIELD") return false;
  pad_.fields().setNumber(PadField::OcoPrice, 0);
  return true;
}

void SecondLegPrices::addTo(OrderDraft& order) {
  order.ocoTriggerPrice = pad_.fields().number(PadField::TriggerPrice).value();
  order.ocoPrice = pad_.fields().number(PadField::OcoPrice).value();
}
