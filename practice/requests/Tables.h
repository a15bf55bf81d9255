// The tables of all requests that the trading server answers: one a file in this folder.
#pragma once

#include <span>
#include <vector>

#include "practice/trading/Request.h"

std::span<const RequestRow> logonRequests();
std::span<const RequestRow> accountRequests();
std::span<const RequestRow> aiOrderRequests();
std::span<const RequestRow> alertRequests();
std::span<const RequestRow> balanceRequests();
std::span<const RequestRow> calendarRequests();
std::span<const RequestRow> historyRequests();
std::span<const RequestRow> instrumentRequests();
std::span<const RequestRow> newsRequests();
std::span<const RequestRow> optionRequests();
std::span<const RequestRow> orderListRequests();
std::span<const RequestRow> orderRequests();
std::span<const RequestRow> profitRequests();
std::span<const RequestRow> referenceRequests();
std::span<const RequestRow> settingRequests();
std::span<const RequestRow> transferRequests();
std::span<const RequestRow> usQuoteRequests();
std::span<const RequestRow> voucherRequests();

std::vector<std::span<const RequestRow>> requestTables();
