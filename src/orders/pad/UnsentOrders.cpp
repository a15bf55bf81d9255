#include "orders/pad/UnsentOrders.h"

#include "model/ModelHost.h"
#include "orders/pad/COrderTicketView.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/views/CChildFrame.h"

namespace {

QString sentence(const std::vector<OrderDraft>& orders, int why) {
  QStringList lines;
  for (const OrderDraft& order : orders) lines << inWords(order);
  return (lines << textOf(why)).join(u'\n');
}

}  // namespace

QString inWords(const OrderDraft& order) {
  const bool isQuantityToCome = order.awaits.lot || order.awaits.isForAll();
  return orderInWords(order.side == BuySide, order.symbolText, isQuantityToCome ? 0 : order.quantity, order.amount);
}

void tellUnsent(const COrderTicketView& pad, const std::vector<OrderDraft>& orders, int why,
                std::chrono::milliseconds placedAt) {
  const QString text = sentence(orders, why);
  const bool isAtIt = pad.GetParentFrame()->isActive() && platform::isUntouchedSince(pad, placedAt);
  if (isAtIt) return CAlertDlg::ShowOnce(0, text);
  CInformationDlg::TellAside(Text::OrderNotPlaced, text, look::Icon::Warning);
}

void endNotesOfUnsent(const OrderDraft& order) {
  for (const int why : {Text::SymbolAwaited, Text::TriggerSymbolAwaited, Text::PriceAwaited, Text::ConfirmationNotSeen})
    CInformationDlg::EndAside(sentence({order}, why));
  CInformationDlg::EndAside(textOf(Text::PlaceAgainWithConsent));
}
