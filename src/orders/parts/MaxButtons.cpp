#include "orders/parts/MaxButtons.h"

#include <QMenu>

#include "core/Numbers.h"
#include "model/ModelHost.h"
#include "model/options/CurrentOptions.h"
#include "model/requests/PadRequests.h"
#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/ticket/MaxQuantities.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"

namespace {

// The shares of the largest purchase that the menu of "Max B" offers.
constexpr struct {
  double ratio;
  int text;
} kShares[] = {
    {1, Text::MaxBuy}, {0.75, Text::ThreeQuartersMaxBuy}, {0.5, Text::HalfMaxBuy}, {0.25, Text::QuarterMaxBuy}};

}  // namespace

ServerMaximum::ServerMaximum(COrderTicketView& pad) : PadPart(pad) {
  for (const OrderSide side : {BuySide, SellSide})
    pad.keys().offer(side == BuySide ? "MAXB" : "MAXS", [this, side] {
      if (!offers(side)) return !pad_.keys().passesOtherSideOn;
      if (!pad_.fields().isLocked(PadField::Quantity) || currentOptions().unlockQtyMaxBuySell) press(side);
      return true;
    });
}

QString ServerMaximum::maxBuyCaption() const {
  return textOf(std::ranges::find_if(kShares, [this](const auto& share) { return share.ratio == ratio_; })->text);
}

void ServerMaximum::OnMaxBuyRightClick(const QPoint& at) {
  if (pad_.zone().isGlobal() || !offers(BuySide)) return;
  QMenu menu;
  for (const auto& share : kShares) menu.addAction(textOf(share.text))->setData(share.ratio);
  const QAction* chosen = menu.exec(at);
  if (!chosen || !pad_.isOpen()) return;
  ratio_ = chosen->data().toDouble();
  retext();
  takeMost(BuySide);
}

void ServerMaximum::takeMost(OrderSide side) {
  const double share = side == BuySide ? ratio_ : 1;
  pad_.onceFilled(side, share, [this, side, share] {
    OrderDraft order = pad_.draft(side);
    order.awaits.share = share;
    if (side == BuySide) return askMostToBuy(order, 0) ? maximum_.begin() : void();
    if (order.symbol) setMaximum(mostToSell(order), SellSide);
  });
}

double ServerMaximum::mostToSell(const OrderDraft& order) const {
  const auto holding = pad_.zone().pick(sellableQuantity, heldQuantity);
  return largestSale(holding(order.account, order.symbol), *order.symbol);
}

bool ServerMaximum::askMostToBuy(const OrderDraft& order, qintptr tag) {
  if (!order.account || order.symbolText.isEmpty() || order.exchangeText.isEmpty()) return false;
  const MaxQuantityParams wanted{.AccountID = order.account->AccountID,
                                 .AccountType = order.account->AccountType,
                                 .Exchange = order.exchangeText,
                                 .Symbol = order.symbolText,
                                 .TradingSessionID = order.session,
                                 .OrderType = order.price > 0 ? QString() : order.orderType,
                                 .price = order.price,
                                 .ratio = order.awaits.share};
  return pad_.SendRequestWithContext(BuildOrdersMaxQtyToBuyRequest(wanted), tag);
}

double ServerMaximum::mostToBuy(const OrderDraft&, const CApiReplyData& answer) const {
  return std::trunc(leadingDouble(answer.element.attr("MaxQty")));
}

// An order that is placed before the answer waits for it: the field still has the old quantity.
void ServerMaximum::addTo(OrderDraft& order) {
  if (maximum_.isOut() && offers(BuySide)) order.awaitShare(BuySide, ratio_);
}

void ServerMaximum::numberChanged(PadField field) {
  if (field == PadField::Quantity) maximum_.end();
}

// Ignores the answer if the pad has turned to selling meanwhile, or another quantity was entered.
void ServerMaximum::onReply(const CApiReplyData& reply) {
  if (reply.API != u"ORDERS_MAXQTYTOBUY" || InstrumentKey::askedBy(reply) != pad_.typedInstrument()) return;
  maximum_.end();
  if (reply.element.is("ANSWER") && offers(BuySide) && platform::mayRefill(pad_.quantity()))
    setMaximum(mostToBuy({}, reply), BuySide);
}

void ServerMaximum::setMaximum(double quantity, OrderSide side) {
  if (pad_.sender().isReserved()) return;
  if (currentOptions().unlockQtyMaxBuySell) pad_.fields().unlock(PadField::Quantity);
  platform::noteEntry(pad_.quantity());
  pad_.fields().proposeQuantity(quantity, side);
  if (hasKeyboard(pad_.quantity())) pad_.quantity().selectAll();  // the next digit replaces the number
  pad_.focus().FocusAfterEntry(true);
}

MaxButtons::MaxButtons(COrderTicketView& pad, std::function<double()> holding)
    : ServerMaximum(pad),
      buy(new CButtonToolTip(&pad)),
      sell(pad.texts.caption(new CButtonToolTip(&pad), Text::MaxSell)),
      holding_(std::move(holding)) {
  connect(buy, &QPushButton::clicked, this, [this] { takeMost(BuySide); });
  connect(buy, &CButtonToolTip::menuRequested, this, &MaxButtons::OnMaxBuyRightClick);
  connect(sell, &QPushButton::clicked, this, [this] { takeMost(SellSide); });
}

double MaxButtons::mostToSell(const OrderDraft& order) const {
  return order.symbol == pad_.symbol() ? largestSale(holding_(), *order.symbol) : ServerMaximum::mostToSell(order);
}

MaxButton::MaxButton(COrderTicketView& pad) : ServerMaximum(pad), button(new CButtonToolTip(&pad)) {
  connect(button, &QPushButton::clicked, this, [this] { takeMost(*pad_.side()); });
  connect(button, &CButtonToolTip::menuRequested, this, &MaxButton::OnMaxBuyRightClick);
}

bool MaxButton::offers(OrderSide side) const { return pad_.side() == side; }

void MaxButton::retext() {
  const auto side = pad_.side();
  button->setText(side == SellSide ? textOf(Text::MaxSell) : maxBuyCaption());
  button->SetToolTipText(textOf(side == SellSide ? Text::MaximumSellQuantityTip : Text::MaximumBuyQuantityTip));
  button->setEnabled(side.has_value());
}
