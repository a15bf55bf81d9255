// Turns a draft that has passed its checks into the record that is sent.
#pragma once

#include "model/requests/OrderRequestRecord.h"
#include "orders/ticket/OrderDraft.h"

OrderRequestRecord BuildOrderRequestRecord(const OrderDraft& order);
OrderRequestRecord BuildFractionalOrderRequestRecord(const OrderDraft& order);
OrderRequestRecord BuildAutoAlgoOrderRequestRecord(const OrderDraft& order);
OrderRequestRecord BuildGreyOrderRecord(const OrderDraft& order);
OrderRequestRecord BuildOddLotOrderRecord(const OrderDraft& order);
// With the second leg.
OrderRequestRecord BuildOcoOrderRecord(const OrderDraft& order);

// When the order is to be sent. Invalid: at once.
QTime sendTimeOf(const OrderRequestRecord& order);
