// When a list has to say that some of its rows are missing, and why. An empty list says so at once. A list that keeps
// its old rows while new ones are asked for says so after a second: the user would take the old rows for the answer.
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
