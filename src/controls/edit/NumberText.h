// The editing rules of the numeric edit, without a widget: the text always shows a whole number, "-1,234.50", whatever
// is typed, deleted or pasted, and the caret stays with the digits around it.
//
// Digits typed before the point are inserted, behind it they replace what stands there; the point itself moves the
// caret behind it and cuts off the digits that it jumps over.
#pragma once

#include <QString>

struct NumberText {
  int decimals = 2;
  bool grouped = true;  // "," between thousands

  QString text;
  int caret = 0;     // where the selection begins
  int selected = 0;  // characters behind the caret
  double value = 0;  // what the text shows

  void setValue(double number);  // the caret goes to the start

  // False when nothing came of it. Full-width digits and signs count as plain ones.
  bool type(QChar c);
  bool paste(QStringView characters);
  bool deleteBefore();  // Backspace
  bool deleteAfter();   // Delete

 private:
  bool show(const QString& changed, int newCaret);
  bool normalize();
  void insertDigit(QChar digit);
  void insertPoint();
  void changeSign(QChar sign);
  bool isBeforePoint(int position) const;
  QString regrouped(const QString& number) const;
};
