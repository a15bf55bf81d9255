#include "orders/change/Dialogs.h"

#include "orders/change/CFillAvgView.h"
#include "orders/change/COrderAlgoDlg.h"
#include "orders/change/COrderModifyAutoAlgoDlg.h"
#include "orders/change/COrderModifyDlg.h"
#include "orders/change/COrderModifyGroupDlg.h"
#include "orders/change/COrderStatusFilterDlg.h"

bool changeOrder(COrders& order, const OrderChange& change) {
  const int result =
      change.wholeGroup ? COrderModifyGroupDlg(order, change).exec() : COrderModifyDlg(order, change).exec();
  return result == QDialog::Accepted;
}

void changeAlgo(COrders& order) { COrderAlgoDlg(order).exec(); }

void changeAutoAlgo(COrders& order) { COrderModifyAutoAlgoDlg(order).exec(); }

bool chooseStatusFilter(OrderStatusFilter& statuses) {
  COrderStatusFilterDlg dialog(statuses);
  if (dialog.exec() != QDialog::Accepted) return false;
  statuses = dialog.chosen();
  return true;
}

void showAverageFills(int zoomType) { CFillAvgView(zoomType).exec(); }
