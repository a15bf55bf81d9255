#include "orders/pad/UnsentOrders.h"

#include "model/ModelHost.h"
#include "model/records/CSymbol.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/SideChoice.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/CChildFrame.h"

namespace {

// The text that says why the order was not sent.
int reasonOf(const PlacedOrder& order) {
  const Awaited& awaits = order.draft.awaits;
  return order.fault             ? order.fault
         : order.draft.isWhole() ? Text::ConfirmationNotSeen
         : awaits.symbol         ? Text::SymbolAwaited
         : awaits.triggerSymbol  ? Text::TriggerSymbolAwaited
         : awaits.share > 0      ? Text::QuantityAwaited
                                 : Text::PriceAwaited;
}

}  // namespace

QString inWords(const OrderDraft& order) {
  const bool isQuantityToCome = order.awaits.lot || order.awaits.isForAll();
  // The code of an option's pad names only its share.
  const QString& code = order.symbol && !order.strike.isEmpty() ? order.symbol->Symbol : order.symbolText;
  return orderInWords(order.side == BuySide, code, isQuantityToCome ? 0 : order.quantity, order.amount);
}

void tellUnsent(const COrderTicketView& pad, const std::vector<PlacedOrder>& orders) {
  if (orders.empty()) return;
  pad.sides().showCaptions();
  QStringList words;
  for (const PlacedOrder& order : orders) words << inWords(order.draft);
  const QString all = words.join(u'\n'), text = all + u'\n' + textOf(reasonOf(orders.back()));
  const bool isAtIt = pad.GetParentFrame()->isActive() && platform::isUntouchedSince(pad, orders.back().placedAt);
  if (isAtIt) return CAlertDlg::ShowOnce(0, text);
  CInformationDlg::TellAside(Text::OrderNotPlaced, text, look::Icon::Warning, all);
}
