// The rules for a new PIN beside the field: each is ticked as soon as what is typed keeps it.
#pragma once

#include <QLabel>

#include <array>

#include "session/pin/PinPolicy.h"
#include "shell/views/FormTexts.h"

class PinRulesPanel : public QWidget {
 public:
  // The rules are pale until the keyboard is in `newPin`, and again when it goes back to `fieldBefore`.
  PinRulesPanel(FormTexts& texts, const QWidget& fieldBefore, QWidget& newPin);

  void setPolicy(const PinPolicy& policy);
  // Hides the rules whose number is 0.
  void hideIdleRules();

  // True when every rule is kept.
  bool check(const QString& pin);
  // Shows the rules as before anything was typed.
  void reset();

 private:
  struct Line {
    QLabel* tick = nullptr;
    QLabel* text = nullptr;
  };
  void retext();
  void show(const Line& line, bool ticked, const QColor& colour);

  QWidget& newPin_;  // tells the rules to screen readers
  PinPolicy policy_;
  std::array<Line, PinPolicy::RuleCount> lines_;
};
