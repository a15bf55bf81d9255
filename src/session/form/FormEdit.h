// The edits of the session's dialogs and windows. Return moves on to the next field.
#pragma once

#include <QLineEdit>

class FormEdit : public QLineEdit {
 public:
  enum Kind { Plain, Secret, Capitals, Digits };
  explicit FormEdit(Kind kind, int mostCharacters = 32767);

  // Return emits returnPressed() instead.
  void setSubmits(bool submits) { submits_ = submits; }

  // Marks it as refused, until it is changed, and puts the focus on its whole text.
  void refuse();

 protected:
  void keyPressEvent(QKeyEvent* event) override;

 private:
  bool submits_ = false;
};
