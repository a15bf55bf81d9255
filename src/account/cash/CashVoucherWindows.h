// The cash voucher window of each zone: its vouchers, and the ways of money in, out and between accounts.
#pragma once

class WindowCatalogue;

void provideCashVoucherWindows(WindowCatalogue& windows);
