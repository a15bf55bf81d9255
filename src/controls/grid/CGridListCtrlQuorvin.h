// Other names of the plain lists: of any records, and of records of one type.
#pragma once

#include "controls/grid/RecordGrid.h"

using CGridListCtrlSaveStateDB = GridView;

template <class Record>
using CGridListCtrlQuorvin = RecordGrid<Record>;
