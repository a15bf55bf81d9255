#include "orders/parts/NumberFields.h"

#include "model/LotMath.h"
#include "model/options/CurrentOptions.h"
#include "model/storages/CMainStorage.h"
#include "orders/pad/BoundKeys.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadTrace.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"

namespace {

void explain(CFloatEdit& price, const QString& whyUnusual) {
  price.SetTextColor(whyUnusual.isEmpty() ? look::kInk : look::kDown);
  price.setToolTip(look::plainTip(whyUnusual));
}

}  // namespace

void colourByBand(CFloatEdit& price, const OrderTicket& ticket) { explain(price, ticket.whyUnusual(price.value())); }

PriceField::PriceField(COrderTicketView& pad) : PadPart(pad) {
  pad.fields().addNumber(PadField::Price, Text::Price, pad.zone().priceDecimals(),
                         [this](bool up) { StepPriceBySpread(up); });
  pad.fields().addLock(PadField::Price, Text::LockPriceTip);
}

void PriceField::StepPriceBySpread(bool up) {
  pad_.fields().at(PadField::Price).number->stepByTick(pad_.symbol(), up);
  OnEnKillfocusEditPrice();
}

void PriceField::fieldLeft(PadField field) {
  if (field == PadField::Price) OnEnKillfocusEditPrice();
}

void PriceField::OnEnKillfocusEditPrice() {
  if (pad_.ticket().shows(pad_.typedInstrument())) colourByBand(pad_.price(), pad_.ticket());
}

void PriceField::showUsual() { explain(pad_.price(), {}); }

QuantityField::QuantityField(COrderTicketView& pad) : PadPart(pad) {
  pad.fields().addNumber(PadField::Quantity, Text::Quantity, 0, [this](bool up) { StepQuantityByLot(up); });
  pad.fields().addLock(PadField::Quantity, Text::LockQuantityTip);
  pad.keys().on("FILL3ZERO", [this] { addZeros(3); });
  pad.keys().on("FILL6ZERO", [this] { addZeros(6); });
  pad.keys().on("FILL9ZERO", [this] { addZeros(9); });
}

bool QuantityField::takesLot() const {
  const bool stays = currentOptions().keepQtyChangeSymbol && pad_.quantity().value() != 0;
  return pad_.ticket().takesProposal(PadField::Quantity) && !stays && !pad_.fields().isLocked(PadField::Quantity);
}

void QuantityField::instrumentShown(const CSymbol& symbol) {
  if (takesLot()) pad_.fields().setNumber(PadField::Quantity, symbol.LotSize);
}

void QuantityField::addTo(OrderDraft& order) { order.awaits.lot = order.awaits.symbol && takesLot(); }

void QuantityField::numberChanged(PadField field) {
  if (field == PadField::Quantity) PadTrace::note(pad_, "Fire Event OnEnChangeEditQty");
}

bool QuantityField::takeKey(const QKeyEvent& key) {
  if (platform::keyCode(key) != platform::keys::NumPoint || !isAlone(key) || !pad_.quantity().hasFocus()) return false;
  addZeros(3);
  return true;
}

void QuantityField::StepQuantityByLot(bool up) {
  if (!pad_.symbol()) return;
  CFloatEdit& quantity = pad_.quantity();
  quantity.SetValue((up ? lotUp : lotDown)(quantity.value(), pad_.symbol()->LotSize));
  quantity.selectAll();
}

void QuantityField::addZeros(int zeros) {
  CFloatEdit& quantity = pad_.quantity();
  if (!quantity.hasFocus() || !pad_.fields().at(PadField::Quantity).isEditable()) return;
  quantity.SetValue(timesPowerOfTen(quantity.value(), zeros));
  quantity.end(false);
}

void LotCorrection::fieldLeft(PadField field) {
  if (field != PadField::Quantity) return;
  const InstrumentKey typed = pad_.typedInstrument();
  const PadTrace trace(pad_, "OnEnKillfocusEditQty", PadTrace::symbol(typed.code));
  if (currentOptions().autoCorrectLotSize && pad_.ticket().shows(typed))
    pad_.fields().setNumber(PadField::Quantity, downToWholeLots(pad_.quantity().value(), pad_.symbol()->LotSize));
}
