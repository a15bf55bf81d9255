// Whether an answer of the server is still out: an order must not leave with what it will replace. After ten seconds
// none is expected any more.
#pragma once

#include <chrono>
#include <optional>

#include "platform/Clock.h"

class AwaitedAnswer {
 public:
  void begin() { askedAt_ = platform::steadyNow(); }
  void end() { askedAt_.reset(); }
  bool isOut() const { return askedAt_ && platform::steadyNow() - *askedAt_ < std::chrono::seconds(10); }

 private:
  std::optional<std::chrono::milliseconds> askedAt_;
};
