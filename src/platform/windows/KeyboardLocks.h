// Whether Caps Lock and Num Lock are on.
#pragma once

#include <optional>

namespace platform {

struct KeyboardLocks {
  bool caps = false, num = false;
  friend bool operator==(const KeyboardLocks&, const KeyboardLocks&) = default;
};

// Nothing when the system does not say.
std::optional<KeyboardLocks> keyboardLocks();

}  // namespace platform
