// When a list has to say that some of its rows are missing, and why. An empty list says so at once. One that has kept
// its rows while it is asked for again has a second: after that, the user would take them for the answer.
#pragma once

#include <QString>

#include <chrono>
#include <functional>

#include "platform/Clock.h"

class MissingRows {
 public:
  // `why` returns nothing when no row is missing. `whenDue` is called as soon as a list with rows has to say it.
  void explain(std::function<QString()> why) { why_ = std::move(why); }
  QString reason(bool isListEmpty, const std::function<void()>& whenDue);
  bool isSaid() const { return isSaid_; }

 private:
  std::function<QString()> why_;
  bool isSaid_ = false;
  std::chrono::milliseconds since_{};  // 0: none is missing
  platform::Timer patience_;
};
