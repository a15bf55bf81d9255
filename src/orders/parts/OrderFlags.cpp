#include "orders/parts/OrderFlags.h"

#include "model/records/COrders.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "orders/ticket/OrderTypes.h"
#include "resources/Text.h"

namespace {

QCheckBox* addFlagBox(COrderTicketView& pad, PadField name, int caption) {
  QCheckBox* box = pad.texts.caption(pad::makeCheckBox(&pad), caption);
  pad.fields().add(name, box).clear = [box] { box->setChecked(false); };
  return box;
}

}  // namespace

HeldBox::HeldBox(COrderTicketView& pad) : PadPart(pad), box(addFlagBox(pad, PadField::Held, Text::Held)) {
  pad.keys().on("LOCKHELD", [this] { box->click(); });
}

void HeldBox::orderHandedIn(const OrderFillRequest& order) { box->setChecked(order.copied && order.copied->IsHeld()); }

AllOrNothingBox::AllOrNothingBox(COrderTicketView& pad, int caption)
    : PadPart(pad), box(addFlagBox(pad, PadField::AllOrNothing, caption)) {}

void AllOrNothingBox::orderHandedIn(const OrderFillRequest& order) {
  box->setChecked(box->isEnabled() && order.copied && order.copied->IsAllOrNothing);
}

void AllOrNothingBox::UpdateAonState() {
  const bool allowed = allowsAllOrNothing(pad_.symbol(), pad_.orderType());
  if (!allowed) box->setChecked(false);
  pad_.fields().at(PadField::AllOrNothing).setUsable(allowed);
}
