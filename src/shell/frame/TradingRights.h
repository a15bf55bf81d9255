// What a user may trade.
#pragma once

struct TradingRights {
  bool hk = true, global = false, options = true;
};
