#pragma once

#include "net/records/UsQuoteRecords.h"
#include "quotes/lists/CMultiQuoteItem.h"

// The figures for the current phase of the trading day.
QuoteFigures figuresOf(const UsQuoteRecord& quote);
