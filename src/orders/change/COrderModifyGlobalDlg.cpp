#include "orders/change/COrderModifyGlobalDlg.h"

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/StepKeys.h"
#include "model/LotMath.h"
#include "orders/change/ChangeRequests.h"
#include "orders/change/OrderLookups.h"
#include "orders/ticket/OrderTypes.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

int decimalsOfExchange(const COrders& order) {
  const CExchange* exchange = theModel().system.GetExchange(order.Exchange);
  return exchange ? exchange->PrxPrecision : Zone::Global.priceDecimals();
}

}  // namespace

COrderModifyGlobalDlg::COrderModifyGlobalDlg(COrders& order, const OrderChange& change)
    : OrderTermsDialog(order, change, decimalsOfExchange(order), false) {
  if (!isCancellation()) {
    if (order.IsOcoPending()) addOtherLegRows(ticks());
    if (!isPriceChangeable(order)) price_->setValue(0);
  }
  begin(change);
}

QString COrderModifyGlobalDlg::typeName() const { return textOf(orderTypeText(order_.OrdType, Zone::Global)); }

bool COrderModifyGlobalDlg::hasValidPricesAndLots(const Terms& wanted) {
  return passes({
      {isPriceChangeable(order_) && !isOnTick(wanted.price), Text::PriceNotOnSpread, price_},
      {!isInLots(wanted.quantity), Text::NotWholeLots, quantity_},
      {ocoPrice_ && !isOnTick(wanted.ocoPrice), Text::PriceNotOnSpread, ocoPrice_},
      {ocoPrice_ && !isOnTick(wanted.ocoTriggerPrice), Text::PriceNotOnSpread, ocoTriggerPrice_},
  });
}

std::optional<QString> COrderModifyGlobalDlg::makeRequest(const Terms& wanted) const {
  const OtherLegTexts leg = ocoPrice_ ? otherLegTexts(wanted) : OtherLegTexts();
  return modifyRequest(
      order_,
      {.price = wanted.price, .quantity = wanted.quantity, .ocoPrice = leg.price, .ocoTriggerPrice = leg.triggerPrice});
}

// The global dialog has no hotkeys. The arrow keys step the field, whatever key is held with them; K multiplies the
// quantity by a thousand, M by a million.
bool COrderModifyGlobalDlg::takeKey(const QKeyEvent& key) {
  using namespace platform;
  const auto row = std::ranges::find_if(rows_, [this](const Row& r) { return &r.wanted->edit() == focusWidget(); });
  if (row == rows_.end()) return OrderDialog::takeKey(key);
  if (const auto up = meantStep(key, Zone::Global)) {
    row->wanted->step(*up);
    return true;
  }
  const int code = keyCode(key);
  if (row->wanted != quantity_ || (code != 'K' && code != 'M')) return OrderDialog::takeKey(key);
  quantity_->setValue(timesPowerOfTen(quantity_->value(), code == 'K' ? 3 : 6));
  quantity_->edit().end(false);
  return true;
}
