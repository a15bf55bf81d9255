// The columns of order lists, by the numbers that all these lists share.
#pragma once

#include "controls/grid/ColumnSpec.h"

class COrders;

namespace OrderColumn {
inline constexpr int Copy = 0, Status = 1, Side = 2, Symbol = 6, SymbolName = 7, PriceDown = 8, Price = 9, PriceUp = 10,
                     Quantity = 11, Cancel = 12, FillQuantity = 13, LeaveQuantity = 14, OrderType = 15, FillPrice = 16,
                     NetAmount = 17, OrderNo = 18, Currency = 19, TriggerTarget = 20, TriggerPrice = 21,
                     TriggerCondition = 22, TimeInForce = 23, RejectReason = 24, Broker = 25, Channel = 26,
                     Exchange = 27, OrderDate = 28, InputTime = 29, ExpiryDate = 30, LastFillTime = 31, GreyMarket = 32,
                     CashAmount = 33;
}

// The columns with these numbers, in this order. For professionals (level 2), filled quantities stand out.
std::vector<ColumnSpec<COrders>> orderColumns(const std::vector<int>& ids, int userLevel = 0);

QString orderText(int column, const COrders& order);
// "Buy 00700 100 @ 420.000".
QString orderAndPrice(const COrders& order);
