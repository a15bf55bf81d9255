// The field for the code of a quote window. Enter, Tab and leaving the field all enter the code, so that a click on a
// price or button is always for the code that stands in the field.
#pragma once

#include "controls/edit/CSymbolEdit.h"
#include "platform/windows/KeyTaker.h"

class FormTexts;

class CodeEdit : public CSymbolEdit, public platform::KeyTaker {
  Q_OBJECT
 public:
  // What is typed appears in capitals.
  CodeEdit(FormTexts& texts, int width);
  // Sets the code that the window shows, for the next typed one to replace. A code that is being typed stays.
  void showCode(const QString& code);

  bool takeKey(const QKeyEvent& key) override;
  // Enters a typed code, as leaving the field does: for clicks that leave the keyboard here.
  void enterIfChanged();
  // Makes Enter and Tab go on to the next field.
  void setEnterMovesOn() { enterMovesOn_ = true; }

 signals:
  void entered();

 protected:
  void focusOutEvent(QFocusEvent* event) override;

 private:
  QString shown_;
  bool enterMovesOn_ = false;
};
