#include "shell/dialogs/Outcomes.h"

#include <QPushButton>

#include "model/ModelHost.h"

void showOutcomes(QPushButton& confirm, QPushButton& cancel, const Outcomes& outcomes) {
  constexpr int kHeight = 42;
  for (const auto& [button, outcome] : {std::pair(&confirm, outcomes.confirm), {&cancel, outcomes.cancel}}) {
    button->setText(button->text() + u'\n' + textOf(outcome));
    button->setFixedHeight(kHeight);
  }
  if (outcomes.count > 0) confirm.setText(QStringLiteral("%1 (%2)").arg(confirm.text()).arg(outcomes.count));
}
