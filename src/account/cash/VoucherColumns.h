#pragma once

#include "controls/grid/ColumnSpec.h"

class CCashVoucher;

std::vector<ColumnSpec<CCashVoucher>> voucherColumns();
