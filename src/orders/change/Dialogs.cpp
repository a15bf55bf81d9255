#include "orders/change/Dialogs.h"

#include "model/ModelHost.h"
#include "model/records/WholeOrder.h"
#include "orders/change/CFillAvgView.h"
#include "orders/change/COrderAlgoDlg.h"
#include "orders/change/COrderModifyAutoAlgoDlg.h"
#include "orders/change/COrderModifyDlg.h"
#include "orders/change/COrderModifyGlobalDlg.h"
#include "orders/change/COrderModifyGroupDlg.h"
#include "orders/change/COrderStatusFilterDlg.h"
#include "orders/change/OrderLookups.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"

namespace {
// False while the user's last change of the order has no answer: the dialog would still show the old values.
bool isAnswered(const COrders& order) { return !theApp().mainFrame().requestWatch().awaitedFor(order, "ORDERS_"); }
}  // namespace

bool changeOrder(COrders& order, const OrderChange& change) {
  const bool ends = change.what == OrderChange::Cancel;
  if (ends && theApp().mainFrame().requestWatch().isCancelling(order)) return false;
  const auto ask = [&](auto dialog) { return OrderDialog::ask(std::move(dialog), change.isChoiceCertain); };
  if (zoneOf(order).isGlobal()) return ask(std::make_unique<COrderModifyGlobalDlg>(order, change));
  const bool asOne = ends ? isEndedAsOne(order) : isChangedAsOne(order);
  if (!asOne) return ask(std::make_unique<COrderModifyDlg>(order, change));
  // The new quantity is shared out by the present quantities of the parts.
  if (change.what == OrderChange::Quantity && isAboutToChange(order)) {
    CAlertDlg::Show(Text::OrderIsChanging);
    return false;
  }
  return ask(std::make_unique<COrderModifyGroupDlg>(wholeOf(order), change));
}

bool isHeld(const COrders* order) { return orderStatusFamily(order->Status) == OrderStatusFamily::Held; }

bool askToRelease(const std::vector<COrders*>& orders, int question, bool isChoiceCertain) {
  QStringList lines;  // many orders have to be scrolled
  for (const COrders* order : orders) lines << orderInWords(order->IsBuy, order->Symbol, order->OrderQty);
  if (!std::ranges::all_of(orders, isHeld)) lines << textOf(Text::ReleasedBeforeItsPrice);
  lines << textOf(question);
  CMessageDlg dialog;
  dialog.SetTitleAndText(Text::ReleaseOrder, lines.join(u'\n'));
  dialog.m_bEnterConfirms = isChoiceCertain;
  return dialog.DoModal();
}

bool askIfMeant(int action, const QStringList& orders, int question) {
  CMessageDlg dialog;
  dialog.SetTitleAndText(action, textOf(question) + u'\n' + orders.join(u'\n'));  // many orders have to be scrolled
  if (action == Text::RequestCancel || action == Text::CancelOrderTitle || action == Text::CancelOrderButton)
    dialog.m_outcomes = orders.size() == 1 ? kOrderOutcomes : kOrdersOutcomes;
  dialog.m_bEnterConfirms = false;
  return dialog.DoModal();
}

void keepConfirmed(std::vector<COrders*>& orders, bool COrders::*isPossible) {
  std::erase_if(orders, [=](const COrders* order) { return !isAllowed(*order, isPossible); });
  if (orders.empty())
    tellNothingWasDone(textOf(theModel().orders.isLoading() ? Text::OrdersStillLoading : Text::OrdersHaveChanged));
}

bool changeAlgo(COrders& order, bool isChoiceCertain) {
  return isAnswered(order) && OrderDialog::ask(std::make_unique<COrderAlgoDlg>(order), isChoiceCertain);
}

bool changeAutoAlgo(COrders& order, bool isChoiceCertain) {
  return isAnswered(order) && OrderDialog::ask(std::make_unique<COrderModifyAutoAlgoDlg>(order), isChoiceCertain);
}

bool chooseStatusFilter(OrderStatusFilter& statuses) {
  COrderStatusFilterDlg dialog(statuses);
  if (dialog.exec() != QDialog::Accepted) return false;
  statuses = dialog.chosen();
  return true;
}

void showAverageFills(Zone zone, int zoomType) {
  zone.isGlobal() ? CFillAvgGlobalView(zoomType).exec() : CFillAvgView(zoomType).exec();
}
