// Whether an answer of the server is still out: an order must not leave with what it will replace. After ten seconds
// none is expected any more.
#pragma once

#include <chrono>
#include <optional>

#include "platform/Clock.h"

class AwaitedAnswer {
 public:
  static constexpr std::chrono::seconds kPatience{10};

  void begin() { askedAt_ = platform::steadyNow(); }
  void end() { askedAt_.reset(); }
  std::chrono::milliseconds askedAt() const { return askedAt_.value_or(std::chrono::milliseconds()); }
  bool isOut() const { return askedAt_ && platform::steadyNow() - *askedAt_ < kPatience; }

 private:
  std::optional<std::chrono::milliseconds> askedAt_;
};
