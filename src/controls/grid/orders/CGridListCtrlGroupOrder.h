// The single orders of a combined order, in the dialog that changes them all.
#pragma once

#include "controls/grid/RecordGrid.h"
#include "model/records/COrders.h"

using CGridListCtrlGroupOrder = RecordGrid<COrders>;
