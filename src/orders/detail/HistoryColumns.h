// The columns of the lists in the order detail window. They ask their page for its zone, order and price decimals.
#pragma once

#include "controls/grid/ColumnSpec.h"
#include "model/records/OrderRecords.h"

class OrderPage;

std::vector<ColumnSpec<COrdersModify>> modificationColumns(const OrderPage& page);
std::vector<ColumnSpec<COrdersFill>> fillColumns(const OrderPage& page);
std::vector<ColumnSpec<COrdersAlgo>> algoColumns(const OrderPage& page);
std::vector<ColumnSpec<COrdersGTModify>> goodTillChangeColumns(const OrderPage& page);
std::vector<ColumnSpec<COrdersGTFill>> goodTillFillColumns(const OrderPage& page);
std::vector<ColumnSpec<COrdersAutoAlgoModifyHist>> autoAlgoChangeColumns(const OrderPage& page);
std::vector<ColumnSpec<COrdersHit>> hitColumns(const OrderPage& page);
