// What only the pads of the global zone are made of.
#pragma once

#include "orders/pad/PadKeys.h"
#include "orders/pad/PadSpec.h"
#include "orders/parts/ExchangeList.h"
#include "orders/parts/OrderTypeList.h"
#include "resources/Text.h"

// The settings with which the pads of the global zone begin.
PadSpec globalPad(const SubmitRules& rules);
// Space and Enter are hotkeys only with Ctrl, Alt or Shift. Alone, Space types in a field.
KeyClasses globalKeyClasses();

// No clearing touches this list, and a choice in it leaves the other fields as they are.
class LastingExchangeList : public ExchangeList {
 public:
  explicit LastingExchangeList(COrderTicketView& pad);

 private:
  void OnExchangeSelected(bool isAnother) override;
};

// What is offered depends on the side. A stop order that is turned to the other side stays one: as a limit order it
// would trade at once.
class GlobalTypeList : public OrderTypeList {
 public:
  GlobalTypeList(COrderTicketView& pad, OrderTypeFilter filter) : OrderTypeList(pad, Text::Type, filter) {}

 private:
  void sideChanged() override { refill(); }
};

// The price that sets off a stop order. For other orders, the field is closed.
class StopPriceField : public PadPart {
 public:
  explicit StopPriceField(COrderTicketView& pad);

 private:
  void codeTyped() override;
  void orderTypeChanged() override;
  void orderHandedIn(const OrderFillRequest& order) override;
  void addTo(OrderDraft& order) override;
  void StepStopPrice(bool up);
};

// The normal hours, or those before and after them as well.
class SessionChoice : public PadPart {
 public:
  explicit SessionChoice(COrderTicketView& pad);

 private:
  void orderHandedIn(const OrderFillRequest& order) override;
  void addTo(OrderDraft& order) override { order.session = list_->currentData().toString(); }

  QComboBox* const list_;
};

// With a lock.
class SessionList : public SessionChoice {
 public:
  explicit SessionList(COrderTicketView& pad);
};
