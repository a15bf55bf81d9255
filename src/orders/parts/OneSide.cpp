#include "orders/parts/OneSide.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/SpokenTip.h"
#include "trading/OrderOpeners.h"

FixedSide::FixedSide(COrderTicketView& pad, const SideColours& colours) : SideChoice(pad), colours_(colours) {
  addButton();
  // Softer labels would be too faint on the side's colour.
  QPalette ink;
  for (const auto group : {QPalette::Active, QPalette::Inactive}) ink.setColor(group, QPalette::WindowText, look::kInk);
  pad.setPalette(ink);
}

void FixedSide::opened() { show(pad_.GetDocument().side == SellSide ? SellSide : BuySide); }

void FixedSide::show(OrderSide side) {
  side_ = side;
  pad_.wear(colours_.ground[side]);
  settledButton()->SetGradientColors(colours_.button[side]);
  retext();
  showTitle();
  pad_.tell(&PadPart::sideChanged);
}

TurningSide::TurningSide(COrderTicketView& pad, const SideColours& colours) : FixedSide(pad, colours) {
  turner_ = &pad;
  pad.keys().on("TOGGLEBS", [this] { ToggleSide(); });
  pad.keys().on("TOGGLEB", [this] { turnTo(BuySide); });
  pad.keys().on("TOGGLES", [this] { turnTo(SellSide); });
}

bool TurningSide::turnTo(OrderSide wanted) { return side() == wanted || ToggleSide(); }

// The keyboard stays in the price or the quantity if the user turns the pad while typing an order.
bool TurningSide::ToggleSide() {
  if (!turnWindow(*side())) return false;
  show(side() == BuySide ? SellSide : BuySide);
  speak(labelText(textOf(side() == BuySide ? Text::Buy : Text::Sell)), pad_);
  const auto field = pad_.fields().focused();
  const bool isInOrder = field == PadField::Price || field == PadField::Quantity;
  if (!isInOrder || pad_.typedInstrument().code.isEmpty()) pad_.focus().FocusAfterEntry();
  return true;
}

CButtonToolTip* TurningSide::makeTurnButton(const QString& caption) {
  auto* button = new CButtonToolTip(&pad_);
  turner_ = button;
  pad::makeLarge(*button, false);
  pad_.texts.add([this, button, caption] {
    button->setText(pad_.withKey(caption, "TOGGLEBS"));
    button->SetToolTipText(textOf(Text::ToggleBuySell));
  });
  connect(button, &QPushButton::clicked, this, &TurningSide::ToggleSide);
  return button;
}

bool WindowSide::turnWindow(OrderSide from) { return orderOpeners().SwitchOrderWindowSide(pad_, from, pad_.zone()); }
