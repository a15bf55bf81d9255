#include "orders/pad/SideChoice.h"

#include <QApplication>

#include "model/Meanings.h"
#include "model/options/CurrentOptions.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/UnsentOrders.h"
#include "platform/UsersTurn.h"
#include "platform/windows/LastPress.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/InSight.h"
#include "shell/views/SpokenTip.h"

OrderButton* SideChoice::addButton(std::optional<OrderSide> own) {
  auto* button = new OrderButton(&pad_);
  pad::makeLarge(*button, true);
  platform::takeDoubleClick(*button);
  connect(button, &QPushButton::pressed, this, [this] { lastClick_.reset(); });
  connect(button, &QPushButton::clicked, this,
          [this, button, own] { OnClick(*button, own.value_or(side().value_or(BuySide))); });
  connect(button, &OrderButton::doubleClicked, this, [this, button] { OnDoubleClick(*button); });
  buttons_ << button;
  return button;
}

void SideChoice::sayHowToTurn() {
  const bool hasKey = pad_.keys().knows(QStringLiteral("TOGGLEBS"));
  const QString what = textOf(Text::ToggleBuySell), how = hasKey ? pad_.withKey(what, "TOGGLEBS") : what;
  QStringList said;
  if (side())
    said << fillIn(textOf(Text::PadOnOtherSide), {labelText(textOf(side() == BuySide ? Text::Buy : Text::Sell))});
  if (turner_) said << how.simplified();
  // With an order in the pad, a tip is not enough: the user may take the order for placed, and type the next one at
  // once. Its code then replaces this order; a dialog would take its first keys.
  if (side() && !pad_.typedInstrument().code.isEmpty()) {
    const QString order = inWords(pad_.draft(side() == BuySide ? SellSide : BuySide));
    said.prepend(order);
    CInformationDlg::TellAside(Text::OrderNotPlaced, said.join(u'\n'), look::Icon::Warning, order, &pad_);
    return pad_.focus().moveToUnlocked(PadField::Symbol);
  }
  if (!turner_) return;
  constexpr int kMilliseconds = 4000;
  // If only a key turns the pad, the tip stands in its corner: at the order button, it would seem to explain that.
  const QPoint at = turner_->mapToGlobal(turner_ == &pad_ ? QPoint() : turner_->rect().center());
  showSpokenTip(at, said.join(u'\n'), *turner_, kMilliseconds);
}

void SideChoice::OnClick(const OrderButton& button, OrderSide side) {
  if (!currentOptions().confirmPlace && !ensureInSight(pad_, pad_.mainFields())) return;
  pad_.tell(&PadPart::lookUpTyped);
  const Click click{&button, platform::pressedAt(), pad_.draft(side)};
  if (pad_.sender().place(click.order)) lastClick_ = click;
}

// Places the order of the first click again, even if its answer has cleared the pad between the two clicks. Qt reports
// a double click to the button on which it ends, so the first click must have been on the same one.
void SideChoice::OnDoubleClick(const OrderButton& button) {
  auto first = std::exchange(lastClick_, {});
  if (!first || first->button != &button) return;
  pad_.focus().FocusAfterEntry();  // the second click has taken the keyboard to the button
  const bool isOneGesture = (platform::pressedAt() - first->at).count() <= QApplication::doubleClickInterval();
  if (!isOneGesture || !currentOptions().dblClickDblOrder || !pad_.description().answers.repeatsOnDoubleClick) return;
  first->order.isSecond = true;
  pad_.sender().place(first->order);
}

void SideChoice::showButtons() {
  for (OrderButton* button : buttons_) button->setEnabled(!pad_.sender().isBusy());
}

void SideChoice::showTitle() {
  const WindowKind kind = pad_.kind.value_or(pad_.GetParentFrame()->row().kind);  // turning a window changes its kind
  const int title = WindowCatalogue::row(kind).title;
  pad_.setWindowTitle(textOf(title));
  for (OrderButton* button : buttons_) button->setToolTip(meaningOf(title));
}

QString SideChoice::caption(OrderSide side) const {
  return side == BuySide ? caption(textOf(Text::Buy), "ORDERBUY", side)
                         : caption(textOf(Text::Sell), "ORDERSELL", side);
}

QString SideChoice::caption(const QString& word, const char* action, OrderSide side) const {
  const bool isOneForBoth = buttons_.size() == 1;
  const bool isSending = pad_.sender().orders().isSending(isOneForBoth ? std::nullopt : std::optional(side),
                                                          currentOptions().confirmPlace);
  if (isSending) return word + QStringLiteral("\r\n") + textOf(Text::SendingOrder);
  return action ? pad_.withKey(word, action) : word;
}
