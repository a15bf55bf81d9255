#include "orders/parts/SideList.h"

#include <QAbstractItemView>

#include "controls/combo/ListSearch.h"
#include "model/ModelHost.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "orders/parts/OneSide.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

SideList::SideList(COrderTicketView& pad) : SideChoice(pad), list_(new QComboBox(&pad)) {
  list_->addItems({QString(), u"B"_s, u"S"_s});
  pad.fields().add(PadField::Side, Text::Side, list_).clear = [this] { choose({}); };
  pad.fields().addLock(PadField::Side, Text::LockBuySellTip);
  connect(list_, &QComboBox::activated, this, &SideList::OnBuySellChanged);
  pad.keys().clearable << PadField::Side;
  addButton();
  turner_ = list_;
  ListSearch::of(*list_);  // now, since the filter that is installed last sees a key first
  list_->view()->installEventFilter(this);
}

std::optional<OrderSide> SideList::side() const {
  return list_->currentIndex() > 0 ? std::optional(OrderSide(list_->currentIndex() - 1)) : std::nullopt;
}

bool SideList::turnTo(OrderSide wanted) {
  if (side() != wanted && !pad_.fields().isLocked(PadField::Side)) choose(wanted);
  return side() == wanted;
}

void SideList::choose(std::optional<OrderSide> side) {
  list_->setCurrentIndex(side ? int(*side) + 1 : 0);
  OnBuySellChanged();
}

void SideList::OnBuySellChanged() {
  const auto colour = side() ? std::optional(pad::colourOf(*side())) : std::nullopt;
  pad_.wear(colour);
  settledButton()->SetGradientColors(colour ? SideColours::stronger(*colour) : look::kButton);
  retext();
  pad_.tell(&PadPart::sideChanged);
}

// The button says Buy or Sell with its key. If no key presses it, it says Confirm.
void SideList::retext() {
  const bool hasKey = side() && pad_.keys().knows(u"ORDERBUY"_s);
  settledButton()->setText(hasKey ? caption(*side()) : caption(textOf(Text::ConfirmButton), nullptr, BuySide));
}

// In the open list, B and S choose at once, as in the closed one.
bool SideList::eventFilter(QObject*, QEvent* event) {
  return event->type() == QEvent::KeyPress && takeLetter(static_cast<const QKeyEvent&>(*event));
}

bool SideList::takeKey(const QKeyEvent& key) { return list_->hasFocus() && takeLetter(key); }

bool SideList::takeLetter(const QKeyEvent& key) {
  const int code = platform::keyCode(key);
  const bool isLetter = !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
  if (!isLetter || (code != 'B' && code != 'S')) return false;
  list_->hidePopup();
  choose(code == 'B' ? BuySide : SellSide);
  return true;
}
