// Knows whether an answer of the server is still to come: an order must not be sent with a value that the answer will
// replace. After ten seconds, none is expected any more.
#pragma once

#include <chrono>
#include <optional>

#include "platform/Clock.h"

class AwaitedAnswer {
 public:
  static constexpr std::chrono::seconds kPatience{10};

  void begin() { askedAt_ = platform::steadyNow(); }
  void end() { askedAt_.reset(); }
  bool isOut() const { return askedAt_ && platform::steadyNow() - *askedAt_ < kPatience; }

 private:
  std::optional<std::chrono::milliseconds> askedAt_;
};
