// The field for the code of a quote window. Enter or Tab hands the code over, and leaves the field ready for the next.
#pragma once

#include "controls/edit/CSymbolEdit.h"
#include "platform/windows/KeyTaker.h"

class FormTexts;

class CodeEdit : public CSymbolEdit, public platform::KeyTaker {
  Q_OBJECT
 public:
  // What is typed appears in capitals.
  CodeEdit(FormTexts& texts, int width);
  // The code of what the window shows. What is typed next replaces it. A code that is being typed stays until it is
  // handed over, or the user leaves it unfinished.
  void showCode(const QString& code);

  bool takeKey(const QKeyEvent& key) override;
  // Enter and Tab go on to the next field instead; the code is handed over whenever the user leaves the field.
  void setEntersOnLeaving() { entersOnLeaving_ = true; }

 signals:
  void entered();

 protected:
  void focusOutEvent(QFocusEvent* event) override;

 private:
  QString shown_;
  bool entersOnLeaving_ = false;
};
