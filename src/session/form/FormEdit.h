// The edits of the session's dialogs and windows. Return moves on to the next field.
#pragma once

#include <QLineEdit>

class FormEdit : public QLineEdit {
  Q_OBJECT

 public:
  enum Kind { Plain, Secret, Capitals, Digits };
  explicit FormEdit(Kind kind, int mostCharacters = 32767);

  // Return emits returnPressed() instead.
  void setSubmits(bool submits) { submits_ = submits; }

  // Marks the field as refused until its text is changed, and selects the whole text.
  void refuse();

 protected:
  void keyPressEvent(QKeyEvent* event) override;
  // The mouse selects a secret as a whole: a PIN that is typed between the dots of a wrong one would be refused, too.
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;

 private:
  bool isSecret() const { return echoMode() == Password; }

  bool submits_ = false;
};
