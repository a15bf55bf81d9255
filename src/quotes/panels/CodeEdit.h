// The field for the code of a quote window. Enter or Tab hands the code over, and leaves the field ready for the next.
// So does leaving it: what stands there is what the window shows, and what a click on a price or button is about.
#pragma once

#include "controls/edit/CSymbolEdit.h"
#include "platform/windows/KeyTaker.h"

class FormTexts;

class CodeEdit : public CSymbolEdit, public platform::KeyTaker {
  Q_OBJECT
 public:
  // What is typed appears in capitals.
  CodeEdit(FormTexts& texts, int width);
  // The code of what the window shows. What is typed next replaces it. A code that is being typed stays.
  void showCode(const QString& code);

  bool takeKey(const QKeyEvent& key) override;
  // As by leaving it, for a click that leaves the keyboard here.
  void handOver();
  // Enter and Tab go on to the next field.
  void setLeadsOn() { leadsOn_ = true; }

 signals:
  void entered();

 protected:
  void focusOutEvent(QFocusEvent* event) override;

 private:
  QString shown_;
  bool leadsOn_ = false;
};
