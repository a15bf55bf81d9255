// The edits of the session's dialogs and windows. Letters that are typed into one never reach the main window's
// hotkeys, and Return moves on to the next field.
#pragma once

#include <QLineEdit>

#include "platform/windows/KeyTaker.h"

class FormEdit : public QLineEdit, public platform::KeyTaker {
 public:
  enum Kind { Plain, Secret, Capitals, Digits };
  explicit FormEdit(Kind kind, int mostCharacters = 32767);

  // Return emits returnPressed() instead.
  void setSubmits(bool submits) { submits_ = submits; }

  // Marks it as refused, until it is changed, and puts the focus on its whole text.
  void refuse();

  bool takeKey(const QKeyEvent& key) override;

 protected:
  void keyPressEvent(QKeyEvent* event) override;

 private:
  bool submits_ = false;
};
