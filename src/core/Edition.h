// Which edition of the program this build is.
#pragma once

namespace edition {

// Users log on from a registered computer; otherwise by their ID and PIN alone.
inline constexpr bool singleSignOn = true;
// Trades with play money, and only at servers that say so.
inline constexpr bool demonstration = false;

}  // namespace edition
