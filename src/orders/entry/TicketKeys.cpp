// The keys of the order pads. A few have a fixed meaning in the pad's fields; every other one runs the action that the
// user has bound to it.
#include <QApplication>
#include <QComboBox>

#include "controls/button/CColorButton.h"
#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "core/AppMessages.h"
#include "orders/entry/BoundKeys.h"
#include "orders/entry/COrderTicketView.h"
#include "orders/entry/OrderTypeBox.h"
#include "orders/ticket/LotMath.h"
#include "orders/ticket/PriceWord.h"
#include "platform/windows/KeyNames.h"
#include "shell/app/CHalvexClientApp.h"

using namespace platform;

bool COrderTicketView::wantsKey(const QKeyEvent& key) const { return !boundAction(key).isEmpty(); }

bool COrderTicketView::takeKey(const QKeyEvent& key) {
  const int code = keyCode(key);
  const bool alone = isAlone(key);
  if (alone && sideBox_ && sideBox_->hasFocus() && (code == 'B' || code == 'S')) {
    sideBox_->hidePopup();
    chooseSide(code == 'B' ? BuySide : SellSide);
    return true;
  }
  if (alone && needsModifier(key)) return takeFixedKey(code);
  return runAction(boundAction(key), key.isAutoRepeat());
}

bool COrderTicketView::takeFixedKey(int code) {
  const bool up = code == keys::Up || code == keys::NumPlus;
  switch (code) {
    case keys::Enter:
      return enter();
    case keys::Up:
    case keys::Down:
    case keys::NumPlus:
    case keys::NumMinus:
      if (quantityEdit_->hasFocus())
        StepQuantity(up);
      else if (priceEdit_->hasFocus())
        StepPrice(up);
      else
        return stepExtra(up);
      return true;
    case keys::NumPoint:
      if (!quantityEdit_->hasFocus()) return false;
      multiplyQuantity(3);
      return true;
    case keys::NumDivide:
    case keys::Slash:
      focusNextPrevChild(false);
      return true;
    default:
      return false;
  }
}

// Enter moves on like Tab. On the order button it places the order where the pad's side is settled.
bool COrderTicketView::enter() {
  const auto chosen = side();
  const bool isSettled = chosen || spec_.choosesSide;
  if (spec_.enterPlacesOrder && isSettled && orderButtons_[chosen.value_or(BuySide)]->hasFocus()) {
    post(targetId(), WM_APP_PAD_FULL, chosen.value_or(BuySide));
    return true;
  }
  // The focus will not leave the code for fields that are locked.
  if (symbolEdit_->hasFocus() && isLocked(PadField::Price) && isLocked(PadField::Quantity)) symbolLeft();
  focusNextPrevChild(true);
  return true;
}

bool COrderTicketView::runAction(const QString& word, bool isRepeat) {
  if (word.isEmpty() || spec_.unknownWords.contains(word)) return false;
  if (const auto key = parsePriceWord(word)) {
    if (!(key->IsSend && isRepeat)) askMarketPrice(*key);
    return true;
  }
  if (runWord(word)) return true;

  using Pad = COrderTicketView;
  const auto place = [isRepeat](OrderSide side) {
    return [=](Pad& pad) {
      if (!isRepeat && pad.isEnabled(side)) pad.SubmitOrder(side);
    };
  };
  const auto lock = [](PadField field) {
    return [=](Pad& pad) {
      if (const auto found = pad.fields_.find(field); found != pad.fields_.end()) found->second.lock->click();
    };
  };
  const auto focus = [](PadField field) { return [=](Pad& pad) { pad.focusField(field, false); }; };
  const auto step = [](void (Pad::*stepField)(bool), bool up, PadField field) {
    return [=](Pad& pad) {
      (pad.*stepField)(up);
      pad.focusField(field, true);
    };
  };
  const auto zeros = [](int count) {
    return [=](Pad& pad) {
      if (pad.quantityEdit_->hasFocus()) pad.multiplyQuantity(count);
    };
  };
  const std::pair<const char*, std::function<void(Pad&)>> actions[] = {
      {"ORDERBUY", place(BuySide)},
      {"ORDERSELL", place(SellSide)},
      {"ORDERCLEAR", [](Pad& pad) { pad.ClearPad(); }},
      {"CLEARFIELD", [](Pad& pad) { pad.clearFocusedField(); }},
      {"LOCKSYMBOL", lock(PadField::Symbol)},
      {"LOCKPRICE", lock(PadField::Price)},
      {"LOCKQTY", lock(PadField::Quantity)},
      {"LOCKORDERTYPE", lock(PadField::OrderType)},
      {"FOCSYMBOL", focus(PadField::Symbol)},
      {"FOCPRICE", focus(PadField::Price)},
      {"FOCQTY", focus(PadField::Quantity)},
      {"FOCORDTYPE", focus(PadField::OrderType)},
      {"PXUP", step(&Pad::StepPrice, true, PadField::Price)},
      {"PXDOWN", step(&Pad::StepPrice, false, PadField::Price)},
      {"QTYUP", step(&Pad::StepQuantity, true, PadField::Quantity)},
      {"QTYDOWN", step(&Pad::StepQuantity, false, PadField::Quantity)},
      {"FILL3ZERO", zeros(3)},
      {"FILL6ZERO", zeros(6)},
      {"FILL9ZERO", zeros(9)},
  };
  for (const auto& [name, act] : actions)
    if (word == QLatin1String(name)) {
      act(*this);
      return true;
    }
  // These choose an order type, and the list still gets its key.
  if ((word == u"EL" || word == u"SL") && orderTypeBox_ && orderTypeBox_->hasFocus()) orderTypeBox_->choose(word);
  return false;
}

bool COrderTicketView::isEnabled(OrderSide which) const {
  return spec_.choosesSide ? side() == which : enabled_[which];
}

void COrderTicketView::clearFocusedField() {
  if (quantityEdit_->hasFocus() && !isLocked(PadField::Quantity)) quantityEdit_->SetValue(0);
  if (priceEdit_->hasFocus() && !isLocked(PadField::Price)) priceEdit_->SetValue(0);
  if (symbolEdit_->hasFocus() && !isLocked(PadField::Symbol)) {
    symbolEdit_->clear();
    forgetSymbol();
  }
  if (sideBox_ && sideBox_->hasFocus()) chooseSide({});
  if (orderTypeBox_ && orderTypeBox_->hasFocus()) {
    orderTypeBox_->choose(QStringLiteral("EL"));
    orderTypeChanged();
  }
}

void COrderTicketView::multiplyQuantity(int zeros) {
  if (isLocked(PadField::Quantity)) return;
  quantityEdit_->SetValue(timesPowerOfTen(quantityEdit_->value(), zeros));
  quantityEdit_->end(false);
}

void COrderTicketView::RequestQuotePrice(const PriceAction& price) {
  askMarketPrice({.NoOfSpread = price.depth,
                  .Side = price.side == BuySide ? QStringLiteral("B") : QStringLiteral("S"),
                  .IsBid = price.isBid,
                  .IsSellHold = price.sellsHolding,
                  .IsSend = price.sends});
}

void COrderTicketView::askMarketPrice(const MarketPriceRequestContext& key) {
  const QString code = GetSymbolText();
  if (code.isEmpty()) return;
  const OrderSide wanted = key.Side == u"B" ? BuySide : SellSide;
  if (side() != wanted) chooseSide(wanted);
  SendRequest(BuildSymbolGetMarketPriceRequest(code, exchangeText(), true, key));
}
