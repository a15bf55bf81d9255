// What a new PIN must have. The server decides: "8@1@2@1@1" is the least length and the least numbers of digits, of
// something that no rule uses, of capital and of small letters.
#pragma once

#include <QString>

#include <array>

struct PinPolicy {
  int length = 8;
  int digits = 0;
  int unused = 0;
  int capitals = 0;
  int smallLetters = 0;

  // Numbers that `text` lacks are taken from `otherwise`.
  static PinPolicy parse(const QString& text, PinPolicy otherwise);

  // The rules in the order in which they are shown.
  enum Rule { Length, Digits, Capitals, SmallLetters, RuleCount };
  int least(Rule rule) const;
  // True for each rule that this PIN keeps. A rule whose number is 0 is always kept.
  std::array<bool, RuleCount> check(const QString& pin) const;
};
