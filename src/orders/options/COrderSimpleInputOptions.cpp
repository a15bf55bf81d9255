#include "orders/options/COrderSimpleInputOptions.h"

#include "orders/global/GlobalParts.h"
#include "orders/options/OptionPadParts.h"
#include "orders/pad/BoundKeys.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/OneSide.h"
#include "orders/ticket/OptionRules.h"

COrderSimpleInputOptions::COrderSimpleInputOptions() : COrderTicketView(globalPad(kSimpleOptionsPadRules)) {
  using enum PadField;
  keys().classes = globalKeyClasses();
  add<FixedSide>();
  add<LastingExchangeList>();
  addOptionPadParts(*this, 25);
  keys().passesOtherSideOn = true;
  keys().leave({"ORDSUBMIT"});
  keys().on("TOGGLEBS", [] {});  // the side is fixed, and the key is not for another pad either

  PadGrid grid(*this);
  grid.add(Exchange);
  grid.add(Symbol);
  grid.addName();
  for (const PadField field : {Maturity, PutOrCall, Strike, Price, Quantity, OrderType, StopPrice}) grid.add(field);
  grid.addWide({editorOf(Held), editorOf(AllOrNothing)});
  const QList<QWidget*> buttons{find<ClearButton>()->button};
  grid.addButtons(buttons);
  focus().orderTabs({Symbol, Maturity, PutOrCall, Strike, Price, Quantity, StopPrice}, buttons);
}

// Up does not lead away from the order button: it may be one press too many for the list before it.
bool COrderSimpleInputOptions::takeKey(const QKeyEvent& key) {
  return (key.key() == Qt::Key_Up && isAlone(key) && keys().isOnOrderButton()) || COrderTicketView::takeKey(key);
}
