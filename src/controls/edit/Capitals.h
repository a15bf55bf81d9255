// Turns what is typed into capitals.
#pragma once

#include <QValidator>

struct Capitals : QValidator {
  using QValidator::QValidator;
  State validate(QString& text, int&) const override {
    text = text.toUpper();
    return Acceptable;
  }
};
