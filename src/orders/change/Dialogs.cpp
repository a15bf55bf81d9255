#include "orders/change/Dialogs.h"

bool changeOrder(COrders&, const OrderChange&) { return false; }
void changeAlgo(COrders&) {}
void changeAutoAlgo(COrders&) {}
bool chooseStatusFilter(OrderStatusFilter&) { return false; }
void showAverageFills(int) {}
