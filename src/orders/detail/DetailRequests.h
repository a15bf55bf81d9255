// The detail window's questions to the server about one order.
#pragma once

#include <QString>

QString BuildOrdersFeesListSingle(const QString& orderNo);
QString BuildOrdersFillListByOrders(const QString& orderNo);
QString BuildOrdersModifyListByOrders(const QString& orderNo);
QString BuildOrdersGTFillListByOrders(const QString& orderNo);
QString BuildOrdersGTModifyListByOrders(const QString& orderNo);
QString BuildOrdersHitPriceListByOrders(const QString& orderNo);
QString BuildOrdersAutoAlgoModifyHist(const QString& orderNo);
