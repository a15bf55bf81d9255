// The option contracts on a share: calls and puts that run out on the third Fridays of the coming months, at strikes
// around its price.
#pragma once

#include <vector>

#include "practice/reference/Instruments.h"

std::vector<Instrument> optionContracts(const Instrument& underlying, QDate after);
