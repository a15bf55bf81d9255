// Orders.
#include "practice/PracticeMarket.h"
#include "practice/requests/Tables.h"
#include "practice/trading/TradingSession.h"

namespace {

QString noRows(Request& request) { return request.rows({}); }

constexpr RequestRow kRows[] = {
    {"ORDERS_LISTBYACCOUNTID", noRows},
    {"ORDERS_FILL_LISTBYACCOUNTID", noRows},
    {"ORDERS_ALGO_LISTBYACCOUNTID", noRows},
    {"AIORDERS_LISTBYACCOUNTID", noRows},
    {"ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID", noRows},
};

}  // namespace

std::span<const RequestRow> orderRequests() { return kRows; }
