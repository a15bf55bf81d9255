// The AI order that the server has just taken. Who asks for the same one before they can have read that has clicked
// once too often, and would trade twice.
#pragma once

#include <QString>

#include <chrono>

#include "platform/Clock.h"
#include "platform/UsersTurn.h"

class JustEntered {
 public:
  void note(const QString& request) {
    request_ = request;
    at_ = platform::steadyNow();
  }
  bool isSame(const QString& request) const {
    return request == request_ && platform::pressedAt() - at_ < std::chrono::milliseconds(600);
  }

 private:
  QString request_;
  std::chrono::milliseconds at_{};
};
