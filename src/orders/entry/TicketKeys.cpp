// The keys of the order pads. A few have a fixed meaning in the pad's fields; every other one runs the action that the
// user has bound to it.
#include <QComboBox>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "core/AppMessages.h"
#include "model/LotMath.h"
#include "orders/entry/BoundKeys.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderButton.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/entry/PadQuestions.h"
#include "orders/ticket/PriceWord.h"
#include "platform/windows/KeyNames.h"

using namespace platform;
using namespace Qt::StringLiterals;

namespace {

enum class Act { Place, Clear, ClearField, Lock, Focus, Step, AddZeros };
struct Word {
  const char* name;
  Act act;
  PadField field = PadField::Symbol;
  int number = 0;  // the side, the direction, or how many zeros
};
constexpr Word kWords[] = {
    {"ORDERBUY", Act::Place, PadField::Side, BuySide},
    {"ORDERSELL", Act::Place, PadField::Side, SellSide},
    {"ORDERCLEAR", Act::Clear},
    {"CLEARFIELD", Act::ClearField},
    {"LOCKSYMBOL", Act::Lock, PadField::Symbol},
    {"LOCKPRICE", Act::Lock, PadField::Price},
    {"LOCKQTY", Act::Lock, PadField::Quantity},
    {"LOCKORDERTYPE", Act::Lock, PadField::OrderType},
    {"FOCSYMBOL", Act::Focus, PadField::Symbol},
    {"FOCPRICE", Act::Focus, PadField::Price},
    {"FOCQTY", Act::Focus, PadField::Quantity},
    {"FOCORDTYPE", Act::Focus, PadField::OrderType},
    {"PXUP", Act::Step, PadField::Price, 1},
    {"PXDOWN", Act::Step, PadField::Price, -1},
    {"QTYUP", Act::Step, PadField::Quantity, 1},
    {"QTYDOWN", Act::Step, PadField::Quantity, -1},
    {"FILL3ZERO", Act::AddZeros, PadField::Quantity, 3},
    {"FILL6ZERO", Act::AddZeros, PadField::Quantity, 6},
    {"FILL9ZERO", Act::AddZeros, PadField::Quantity, 9},
};

const Word* findWord(const QString& name) {
  const auto found = std::ranges::find_if(kWords, [&](const Word& word) { return name == QLatin1String(word.name); });
  return found == std::end(kWords) ? nullptr : found;
}

}  // namespace

bool COrderTicketView::wantsKey(const QKeyEvent& key) const { return !boundAction(key).isEmpty(); }

bool COrderTicketView::takeKey(const QKeyEvent& key) {
  const int code = keyCode(key);
  const bool isLetter = !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
  if (sideBox_ && sideBox_->hasFocus() && isLetter && (code == 'B' || code == 'S')) {
    chooseSide(code == 'B' ? BuySide : SellSide);
    return true;
  }
  if (isAlone(key) && needsModifier(key)) return takeFixedKey(code, key.isAutoRepeat());
  return InvokeShortCutKey(boundAction(key), key.isAutoRepeat());
}

bool COrderTicketView::takeFixedKey(int code, bool isHeld) {
  switch (code) {
    case keys::Enter:
      enter(isHeld);
      return true;
    case keys::Up:
    case keys::Down:
    case keys::NumPlus:
    case keys::NumMinus: {
      const Steps* focused = focusedSteps();
      if (focused) focused->step(code == keys::Up || code == keys::NumPlus);
      return focused;
    }
    case keys::NumPoint:
      multiplyQuantity(3);
      return quantity_.edit->hasFocus();
    case keys::NumDivide:
    case keys::Slash:
      focusNextPrevChild(false);
      return true;
    default:
      return false;
  }
}

// Enter moves on like Tab. On the order button it places the order where the pad's side is settled.
void COrderTicketView::enter(bool isHeld) {
  OrderButton* button = orderButtons_[side().value_or(BuySide)];
  if (spec_.enterPlacesOrder && (side() || spec_.choosesSide) && button->hasFocus()) {
    if (!isHeld) button->click();
    return;
  }
  // The focus may have no other field to go to.
  if (symbolEdit_->hasFocus()) OnEnKillfocusEditSymbol();
  focusNextPrevChild(true);
}

bool COrderTicketView::InvokeShortCutKey(const QString& name, bool isHeld) {
  if (name.isEmpty() || spec_.unknownWords.contains(name)) return false;
  if (const auto key = parsePriceWord(name)) {
    if (!(key->IsSend && isHeld)) SendQuotePriceRequest(*key);
    return true;
  }
  // These choose an order type, and the list still gets its key.
  if ((name == u"EL" || name == u"SL") && orderTypeBox_ && orderTypeBox_->hasFocus()) {
    orderTypeBox_->choose(name);
    OnOrderTypeChanged();
  }
  const Word* word = findWord(name);
  if (!word) return runWord(name, isHeld);
  switch (word->act) {
    case Act::Place:
      if (!isHeld && isEnabled(OrderSide(word->number))) SubmitOrder(OrderSide(word->number));
      break;
    case Act::Clear:
      ClearPad();
      break;
    case Act::ClearField:
      clearFocusedField();
      break;
    case Act::Lock:
      fields_.at(word->field).lock->click();
      break;
    case Act::Step:
      word->field == PadField::Price ? StepPrice(word->number > 0) : StepQuantity(word->number > 0);
      [[fallthrough]];
    case Act::Focus:
      focusField(word->field);
      break;
    case Act::AddZeros:
      multiplyQuantity(word->number);
      break;
  }
  return true;
}

void COrderTicketView::clearFocusedField() {
  const auto focused = std::ranges::find_if(fields_, [](const auto& field) { return field.second.editor->hasFocus(); });
  if (focused == fields_.end() || focused->second.isLocked()) return;
  const auto& [name, field] = *focused;
  if (field.number) field.number->edit->SetValue(0);
  if (name == PadField::Side) chooseSide({});
  if (name == PadField::OrderType) resetOrderType();
  if (name == PadField::Symbol) {
    symbolEdit_->clear();
    forgetSymbol();
  }
}

void COrderTicketView::multiplyQuantity(int zeros) {
  if (!quantity_.edit->hasFocus() || isLocked(PadField::Quantity)) return;
  quantity_.edit->SetValue(timesPowerOfTen(quantity_.edit->value(), zeros));
  quantity_.edit->end(false);
}

void COrderTicketView::RequestQuotePrice(const PriceAction& price) {
  SendQuotePriceRequest({.NoOfSpread = price.depth,
                         .Side = price.side == BuySide ? u"B"_s : u"S"_s,
                         .IsBid = price.isBid,
                         .IsSellHold = price.sellsHolding,
                         .IsSend = price.sends});
}

void COrderTicketView::SendQuotePriceRequest(const MarketPriceRequestContext& key) {
  const InstrumentKey typed = typedInstrument();
  if (typed.code.isEmpty()) return;
  if (const OrderSide wanted = key.Side == u"B" ? BuySide : SellSide; side() != wanted) {
    if (isLocked(PadField::Side)) return;
    chooseSide(wanted);
  }
  if (!SendRequest(BuildSymbolGetMarketPriceRequest(typed.code, typed.exchange, true, key)) && key.IsSend)
    PadQuestions(*this).tellNothingWasSent();
}
