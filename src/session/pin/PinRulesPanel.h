// The rules for a new PIN beside the field: each is ticked as soon as what is typed keeps it.
#pragma once

#include <QLabel>

#include <array>

#include "session/pin/PinPolicy.h"
#include "shell/views/FormTexts.h"

class PinRulesPanel : public QWidget {
 public:
  // It is pale until the user goes to the new PIN, and again when they go back to the field before it.
  PinRulesPanel(FormTexts& texts, const QWidget& fieldBefore, const QWidget& newPin);

  void setPolicy(const PinPolicy& policy);
  // Leaves out those that ask for nothing.
  void hideIdleRules();

  // True when every rule is kept.
  bool check(const QString& pin);
  // Back to how they stand before anything is typed.
  void reset();

 private:
  struct Line {
    QLabel* tick = nullptr;
    QLabel* text = nullptr;
  };
  void retext();
  void show(const Line& line, bool ticked, const QColor& colour);

  PinPolicy policy_;
  std::array<Line, PinPolicy::RuleCount> lines_;
};
