// How long the user's hands take. By these times the program tells what a key or click is meant for.
#pragma once

#include <chrono>

namespace platform {

// From a change on the screen until the user acts on it. A sooner key or click is meant for what was there before.
inline constexpr std::chrono::milliseconds kTimeToSee{600};
// Between two keys of a user who types on. After a longer pause, a key is meant for the dialog that has come up.
inline constexpr std::chrono::milliseconds kTypingPause{700};
// As kTimeToSee, when the hand has to come from another window first.
inline constexpr std::chrono::milliseconds kTimeToReach{1500};
// Between two presses of a key that the user presses several times in a row.
inline constexpr std::chrono::milliseconds kKeyInARow{300};
// Between two touches of a user who works in a window. After a longer pause, the rows of its list may move.
inline constexpr std::chrono::milliseconds kTimeToRest{2000};

}  // namespace platform
