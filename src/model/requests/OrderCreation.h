// New orders, in the five forms that the server takes.
#pragma once

#include "model/requests/OrderRequestRecord.h"

struct CreationTerms {
  bool preCreditCheck = false;
  int AIRefNo = 0;
  QString AIOrderType = QStringLiteral("N");
};

QString BuildOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms = {});
QString BuildAutoAlgoOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms = {});
QString BuildOcoOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms = {});
QString BuildOptionsOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms = {});
QString BuildFractionalOrdersCreateRequest(const OrderRequestRecord& order, const CreationTerms& terms = {});
