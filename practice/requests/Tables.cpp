#include "practice/requests/Tables.h"

std::vector<std::span<const RequestRow>> requestTables() {
  return {logonRequests(),    accountRequests(),    aiOrderRequests(), alertRequests(),    balanceRequests(),
          calendarRequests(), instrumentRequests(), newsRequests(),    optionRequests(),   orderListRequests(),
          orderRequests(),    referenceRequests(),  settingRequests(), transferRequests(), usQuoteRequests(),
          voucherRequests(),  historyRequests(),    profitRequests()};
}
