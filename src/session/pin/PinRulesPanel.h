// The rules for a new PIN beside the field: each is ticked as soon as what is typed keeps it.
#pragma once

#include <QLabel>

#include <array>

#include "session/pin/PinPolicy.h"
#include "shell/views/FormTexts.h"

class PinRulesPanel : public QWidget {
 public:
  // Rules that ask for nothing are left out.
  PinRulesPanel(FormTexts& texts, const PinPolicy& policy);

  // True when every rule is kept.
  bool check(const QString& pin);
  // Back to how they stand before anything is typed.
  void reset();

 private:
  struct Line {
    QLabel* tick = nullptr;
    QLabel* text = nullptr;
  };
  void show(const Line& line, bool ticked, const QColor& colour);

  const PinPolicy policy_;
  std::array<Line, PinPolicy::RuleCount> lines_;
};
