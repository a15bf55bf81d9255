#pragma once

#include "net/records/UsQuoteRecords.h"
#include "quotes/lists/CMultiQuoteItem.h"

// Those of the phase that the day is in.
QuoteFigures figuresOf(const UsQuoteRecord& quote);
