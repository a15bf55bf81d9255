#include "practice/control/Faults.h"

#include <algorithm>
#include <utility>

bool isCutWithin(QByteArray& bytes, std::optional<qint64>& left) {
  if (!left) return false;
  if (bytes.size() < *left) {
    *left -= bytes.size();
    return false;
  }
  bytes.truncate(*std::exchange(left, std::nullopt));
  return true;
}

std::optional<Faults::Answer> Faults::takeAnswer(const QString& request) {
  const auto at =
      std::find_if(answers.begin(), answers.end(), [&](const Answer& answer) { return answer.request == request; });
  if (at == answers.end()) return {};
  const Answer taken = *at;
  if (--at->times <= 0) answers.erase(at);
  return taken;
}
