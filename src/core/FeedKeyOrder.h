// Which of a UUID's 32 hexadecimal digits make the feed's first key, and behind them, which make its IV.
#pragma once

#include <array>

using FeedKeyOrder = std::array<int, 32>;

inline constexpr FeedKeyOrder kUsualFeedKeyOrder = {31, 0,  29, 2,  27, 4,  25, 6,  23, 8,  21, 10, 19, 12, 17, 14,
                                                    1,  30, 3,  28, 5,  26, 7,  24, 9,  22, 11, 20, 13, 18, 15, 16};
