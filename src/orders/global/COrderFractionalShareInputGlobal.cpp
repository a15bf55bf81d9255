#include "orders/global/COrderFractionalShareInputGlobal.h"

#include "core/Format.h"
#include "model/ModelHost.h"
#include "orders/global/GlobalParts.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/MaxButtons.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OneSide.h"
#include "orders/parts/OrderFlags.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/ticket/Exchanges.h"
#include "orders/ticket/GlobalPadRules.h"
#include "orders/ticket/MaxQuantities.h"
#include "resources/Text.h"

namespace {

// The amount of money to buy for, in place of the quantity and with its keys. It has no steps, since there are no lots.
class AmountField : public PadPart {
 public:
  explicit AmountField(COrderTicketView& pad) : PadPart(pad) {
    pad.fields().addNumber(PadField::Quantity, Text::AmountLabel, kAmountDecimals, nullptr);
    pad.fields().number(PadField::Quantity).setMoney();
    pad.fields().addLock(PadField::Quantity, Text::LockAmountTip);
  }

 private:
  void addTo(OrderDraft& order) override { order.amount = std::exchange(order.quantity, 0); }
};

// The quantity, and the button that fills in all that is held.
class FractionField : public ServerMaximum {
 public:
  explicit FractionField(COrderTicketView& pad)
      : ServerMaximum(pad), maximum(pad.texts.caption(new CButtonToolTip(&pad), Text::MaxSell)) {
    pad.fields().addNumber(PadField::Quantity, Text::Quantity, kFractionDecimals, nullptr);
    pad.fields().addLock(PadField::Quantity, Text::LockQuantityTip);
    connect(maximum, &QPushButton::clicked, this, [this] { press(SellSide); });
  }

  CButtonToolTip* const maximum;

 private:
  void retext() override { maximum->SetToolTipText(textOf(Text::MaximumSellQuantityTip)); }
  bool offers(OrderSide side) const override { return side == SellSide; }
  void press(OrderSide) override { takeMost(SellSide); }
  double mostToSell(const OrderDraft& order) const override {
    return TruncateToDecimals(heldQuantity(order.account, order.symbol), kFractionDecimals);
  }
};

}  // namespace

COrderFractionalShareInputGlobal::COrderFractionalShareInputGlobal(OrderSide side)
    : COrderTicketView(globalPad(kFractionalPadRules)) {
  using enum PadField;
  add<FixedSide>();
  add<LastingExchangeList>();
  add<SymbolEntry>(SymbolEntry::kAnyLength, hasNoAlias);
  add<PriceField>();
  QList<QWidget*> maximum;
  if (side == BuySide)
    add<AmountField>();
  else
    maximum << add<FractionField>().maximum;
  add<GlobalTypeList>(limitTypeOnly);
  add<PriceFromBalances>(PriceSource::Everybody);
  add<HandedOrders>();
  keys().classes = globalKeyClasses();

  PadGrid grid(*this);
  grid.add(Exchange);
  grid.addSymbol();
  grid.addName();
  for (const PadField field : {Price, Quantity, OrderType}) grid.add(field);
  grid.addWide({add<HeldBox>().box}, maximum);
  QWidget* clear = add<ClearButton>().button;
  grid.addButtons({clear});
  focus().orderTabs({Symbol, Price, Quantity}, {clear});
}
