#include "orders/parts/TwoButtons.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/PadControls.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

TwoButtons::TwoButtons(COrderTicketView& pad) : SideChoice(pad) {
  for (const OrderSide side : {BuySide, SellSide}) addButton(side)->SetGradientColors(pad::colourOf(side));
  pad.keys().leave({"ORDSUBMIT"});
}

void TwoButtons::showButtons() {
  for (const OrderSide side : {BuySide, SellSide}) buttons_[side]->setEnabled(offers(side) && !pad_.sender().isBusy());
}

void TwoButtons::retext() {
  for (const OrderSide side : {BuySide, SellSide}) buttons_[side]->setText(caption(side));
}

NarrowingButtons::NarrowingButtons(COrderTicketView& pad) : TwoButtons(pad), otherSide(new CButtonToolTip(&pad)) {
  turner_ = otherSide;
  pad.texts.add([this] {
    otherSide->setText(pad_.withKey(QStringLiteral("B ~ S"), "TOGGLEBS"));
    otherSide->SetToolTipText(textOf(Text::ToggleBuySell));
  });
  connect(otherSide, &QPushButton::clicked, this, &NarrowingButtons::OnToggleSide);
  pad.keys().on("TOGGLEBS", [this] { OnToggleSide(); });
}

bool NarrowingButtons::turnTo(OrderSide side) {
  narrow(side);
  return true;
}

void NarrowingButtons::OnToggleSide() {
  if (only_) narrow(only_ == BuySide ? SellSide : BuySide);
}

void NarrowingButtons::narrow(std::optional<OrderSide> side) {
  only_ = side;
  showButtons();
}
