#include "practice/control/Faults.h"

#include <algorithm>

std::optional<Faults::Answer> Faults::takeAnswer(const QString& request) {
  const auto at =
      std::find_if(answers.begin(), answers.end(), [&](const Answer& answer) { return answer.request == request; });
  if (at == answers.end()) return {};
  const Answer taken = *at;
  if (--at->times <= 0) answers.erase(at);
  return taken;
}
