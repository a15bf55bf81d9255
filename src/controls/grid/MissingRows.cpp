#include "controls/grid/MissingRows.h"

QString MissingRows::reason(bool isListEmpty, const std::function<void()>& whenDue) {
  constexpr std::chrono::seconds kPatience{1};
  const QString reason = why_ ? why_() : QString();
  const auto now = platform::steadyNow();
  if (reason.isEmpty()) {
    since_ = {};
  } else if (since_.count() == 0) {
    since_ = now;
    patience_.startOnce(kPatience, whenDue);
  }
  isSaid_ = !reason.isEmpty() && (isSaid_ || isListEmpty || now - since_ >= kPatience);
  return isSaid_ ? reason : QString();
}
