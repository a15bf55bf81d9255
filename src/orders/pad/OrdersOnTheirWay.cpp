#include "orders/pad/OrdersOnTheirWay.h"

#include <QApplication>

#include <ranges>

#include "controls/edit/SteppedNumber.h"
#include "model/LotMath.h"
#include "model/options/OptionValues.h"
#include "model/records/CSymbol.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/pad/UnsentOrders.h"
#include "orders/parts/LargestQuantity.h"
#include "orders/parts/PriceKeys.h"
#include "orders/parts/PriceSources.h"
#include "platform/windows/Application.h"
#include "platform/windows/Hand.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"
#include "shell/views/CChildFrame.h"

using namespace std::chrono_literals;

namespace {

bool awaitsProposal(const Awaited& awaits) {
  const bool isOfKey = awaits.priceKey && awaits.priceKey->setsPrice;
  return awaits.price && !isOfKey;
}

// Takes the steps one by one: how far each goes depends on where it begins.
void takeSteps(int& steps, const std::function<void(bool up)>& step) {
  for (; steps != 0; steps += steps > 0 ? -1 : 1) step(steps > 0);
}

}  // namespace

OrdersOnTheirWay::OrdersOnTheirWay(COrderTicketView& pad) : PadPart(pad) {
  const auto goOn = [this] {
    const platform::Turn byItself(platform::Turn::Others);
    submissionEnded();
  };
  connect(&platform::Application::hand(), &platform::Hand::left, this, goOn);
  connect(qApp, &QApplication::focusChanged, this, [this, goOn] {
    if (pad_.isOpen() && !pad_.GetParentFrame()->isActive()) goOn();  // the user has left: no confirmation comes up
  });
}

void OrdersOnTheirWay::keep(const OrderDraft& order) {
  orders_.push_back({order, theApp().mainFrame().requestWatch().expectOrder(pad_.zone())});
  pad_.focus().FocusAfterEntry();  // the next keys are for the next order
  watch();
  completeAll();
  sendWhole();
}

bool OrdersOnTheirWay::hasAny(std::optional<OrderSide> side) const {
  return std::ranges::any_of(orders_, [side](const Waiting& one) { return !side || one.order.side == *side; });
}

bool OrdersOnTheirWay::hasInPad(std::optional<OrderSide> side) const {
  return std::ranges::any_of(
      orders_, [side](const Waiting& one) { return one.standsInPad && (!side || one.order.side == *side); });
}

bool OrdersOnTheirWay::leavePad() {
  const bool wasInPad = hasInPad({});
  for (Waiting& one : orders_) one.standsInPad = false;
  return wasInPad;
}

// The answers

void OrdersOnTheirWay::onReply(const CApiReplyData& reply) {
  if (orders_.empty()) return;
  for (Waiting& one : orders_) hear(one.order, reply);
  completeAll();
  pad_.later([this] { sendWhole(); });  // once the other parts have handled the reply
}

bool OrdersOnTheirWay::takeAnswer(const CApiReplyData& reply) {
  if (reply.callerTag >= 0) return false;
  const auto asker = std::ranges::find(orders_, reply.callerTag, &Waiting::question);
  if (asker == orders_.end()) return true;
  OrderDraft& order = asker->order;
  order.quantity = reply.element.is("ANSWER") ? pad_.find<LargestQuantity>()->mostToBuy(order, reply) : 0;
  order.awaits.share = 0;
  completeAll();
  pad_.later([this] { sendWhole(); });
  return true;
}

void OrdersOnTheirWay::hear(OrderDraft& order, const CApiReplyData& reply) const {
  Awaited& awaits = order.awaits;
  const auto tellsOf = [&reply](const InstrumentKey& instrument) {
    return reply.API == u"SYMBOL_LISTSINGLE" && InstrumentKey::askedBy(reply) == instrument;
  };
  if (awaits.symbol) {
    const CSymbol* symbol = awaits.symbol->loaded();
    const bool isOption = !order.strike.isEmpty();  // an unknown option is looked up by its terms next
    if (symbol || (tellsOf(*awaits.symbol) && !isOption)) awaits.symbol.reset();
    order.symbol = symbol && pad_.picker().accepts(*symbol) ? symbol : nullptr;
  }
  if (const InstrumentKey trigger{order.triggerSymbolText, order.exchangeText}; tellsOf(trigger)) {
    order.triggerSymbol = trigger.loaded();
    awaits.triggerSymbol = false;
  }
  if (awaits.priceKey && isForPriceKey(reply) && reply.callerTag == awaits.priceKey->tag)
    awaits.priceKey->answer = MarketPrices::of(reply.element);
  if (awaitsProposal(awaits)) takeProposal(order, reply);
}

// Takes the price that the server proposes for a new code. The user has not seen it yet.
void OrdersOnTheirWay::takeProposal(OrderDraft& order, const CApiReplyData& reply) const {
  const auto price = pad_.find<PriceSource>()->priceIn(reply, {order.symbolText, order.exchangeText});
  if (!price) return;
  order.price = *price;
  order.awaits.price = false;
  order.isUnseen = true;
}

// Fills in all that is known by now.
void OrdersOnTheirWay::complete(Waiting& one) {
  OrderDraft& order = one.order;
  Awaited& awaits = order.awaits;
  if (awaits.symbol || awaits.triggerSymbol) return;
  if (!order.symbol) return void(awaits = {});  // the checks will refuse it
  if (std::exchange(awaits.lot, false) && !awaits.isForAll()) {
    order.quantity = order.symbol->LotSize;
    order.isUnseen = true;
  }
  if (awaits.priceKey && awaits.priceKey->isAnswered()) one.fault = pad_.find<PriceKeys>()->complete(order);
  if (one.fault || awaits.price) return;
  takeSteps(awaits.priceSteps, [&](bool up) { order.price = steppedPrice(order.symbol, order.price, up); });
  if (awaits.share > 0 && !takeMost(one)) return;
  takeSteps(awaits.lotSteps,
            [&](bool up) { order.quantity = (up ? lotUp : lotDown)(order.quantity, order.symbol->LotSize); });
}

// Fills in the largest quantity. False while the server has not said how much can be bought.
bool OrdersOnTheirWay::takeMost(Waiting& one) {
  auto& most = *pad_.find<LargestQuantity>();
  if (one.question) return false;
  if (one.order.side == BuySide && most.askMostToBuy(one.order, one.question = --lastQuestion_)) return false;
  one.order.quantity = one.order.side == SellSide ? most.mostToSell(one.order) : 0;
  one.order.awaits.share = 0;
  return true;
}

// Gives up orders that can't be sent, and tells the user at once: the next key is for another order.
void OrdersOnTheirWay::completeAll() {
  for (Waiting& one : orders_) complete(one);
  const auto failed = takeOut([](const Waiting& one) { return one.fault != 0; });
  if (!failed.empty()) pad_.later([this, failed] { tell(failed); });
}

// Sends the complete orders, oldest first. While another order is being confirmed, they wait.
void OrdersOnTheirWay::sendWhole() {
  while (!pad_.sender().isBusy()) {
    const auto next = std::ranges::find_if(orders_, &Waiting::isWhole);
    if (next == orders_.end()) break;
    const bool isShown = options().confirmPlace || next->order.isUnseen;
    if (isShown && pad_.keys().isBeingTypedInto()) break;  // the confirmation would take the keys of the next order
    const Waiting one = std::move(*next);
    orders_.erase(next);
    const platform::Turn since(one.at);  // counts from when the order was placed
    // The user works in another window: the order is given up rather than confirmed there.
    if (isShown && !pad_.isInUse())
      tellUnsent(pad_, {one.order}, Text::ConfirmationNotSeen, one.at);
    else
      pad_.sender().confirmAndSend(one.order, one.standsInPad);
  }
  pad_.sides().showCaptions();
}

void OrdersOnTheirWay::submissionEnded() {
  if (!orders_.empty()) pad_.later([this] { sendWhole(); });
}

// Orders that are given up

void OrdersOnTheirWay::watch() {
  const auto oldest = std::ranges::find_if_not(orders_, &Waiting::isWhole);
  if (oldest == orders_.end()) return patience_.stop();
  const auto due = oldest->at + AwaitedAnswer::kPatience;
  patience_.startOnce(std::max(due - platform::steadyNow(), 1ms),
                      [this, due] { pad_.later([this, due] { giveUpUntil(due - AwaitedAnswer::kPatience); }); });
}

// Gives up the waiting orders that the cleared pad still showed. Others stay: the user has cleared the next order.
void OrdersOnTheirWay::clearedByUser() { tell(takeOut(&Waiting::standsInPad)); }

void OrdersOnTheirWay::linkLost() {
  pad_.later([this, lostAt = platform::steadyNow()] { giveUpUntil(lostAt); });
}

bool OrdersOnTheirWay::keepsPadOpen() {
  tell(takeOut([](const Waiting&) { return true; }));
  return false;
}

void OrdersOnTheirWay::giveUpUntil(std::chrono::milliseconds newest) {
  tell(takeOut([newest](const Waiting& one) { return one.at <= newest && !one.isWhole(); }));
}

std::vector<OrdersOnTheirWay::Waiting> OrdersOnTheirWay::takeOut(const std::function<bool(const Waiting&)>& isGivenUp) {
  std::vector<Waiting> taken;
  std::erase_if(orders_, [&](const Waiting& one) {
    if (isGivenUp(one)) taken.push_back(one);
    return isGivenUp(one);
  });
  watch();
  return taken;
}

void OrdersOnTheirWay::tell(const std::vector<Waiting>& givenUp) const {
  if (givenUp.empty()) return;
  pad_.sides().showCaptions();
  std::vector<OrderDraft> orders;
  for (const Waiting& one : givenUp) orders.push_back(one.order);
  const Waiting& latest = givenUp.back();
  const Awaited& awaits = latest.order.awaits;
  const int lacking = latest.isWhole()       ? Text::ConfirmationNotSeen
                      : awaits.symbol        ? Text::SymbolAwaited
                      : awaits.triggerSymbol ? Text::TriggerSymbolAwaited
                      : awaits.share > 0     ? Text::QuantityAwaited
                                             : Text::PriceAwaited;
  tellUnsent(pad_, orders, latest.fault ? latest.fault : lacking, latest.at);
}
