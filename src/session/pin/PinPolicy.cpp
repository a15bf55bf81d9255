#include "session/pin/PinPolicy.h"

#include "core/Numbers.h"

PinPolicy PinPolicy::parse(const QString& text, PinPolicy otherwise) {
  int* const fields[] = {&otherwise.length, &otherwise.digits, &otherwise.unused, &otherwise.capitals,
                         &otherwise.smallLetters};
  const QStringList values = text.split(u'@', Qt::SkipEmptyParts);
  for (qsizetype i = 0; i < std::min(values.size(), qsizetype(std::size(fields))); ++i)
    *fields[i] = leadingInt(values[i]);
  return otherwise;
}

int PinPolicy::least(Rule rule) const {
  const int all[RuleCount] = {length, digits, capitals, smallLetters};
  return all[rule];
}

std::array<bool, PinPolicy::RuleCount> PinPolicy::check(const QString& pin) const {
  int found[RuleCount] = {int(pin.size()), 0, 0, 0};
  for (const QChar c : pin) {
    if (c >= u'0' && c <= u'9') ++found[Digits];
    if (c >= u'a' && c <= u'z') ++found[SmallLetters];
    if (c >= u'A' && c <= u'Z') ++found[Capitals];
  }
  std::array<bool, RuleCount> kept{};
  for (int rule = 0; rule < RuleCount; ++rule) kept[size_t(rule)] = found[rule] >= least(Rule(rule));
  return kept;
}
