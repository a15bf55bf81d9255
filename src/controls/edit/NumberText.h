// The editing rules of the numeric edit, without a widget: the text always shows a complete number, "-1,234.50",
// whatever is typed, deleted or pasted, and the caret stays with the digits around it.
//
// Digits typed before the point are inserted, behind it they replace what stands there; the point itself moves the
// caret behind it and cuts off the digits that it jumps over. A number without decimals shows no point, and drops the
// digits typed behind one: "1000.00" is 1,000.
#pragma once

#include <QString>

struct NumberText {
  int decimals = 2;
  bool grouped = true;  // "," between thousands

  QString text;
  int caret = 0;     // where the selection begins
  int selected = 0;  // characters behind the caret
  double value = 0;  // what the text shows
  bool isBehindUnseenPoint = false;  // until the number is changed in another way, or the caret is moved

  void SetValue(double number);  // the caret goes to the start
  QString FormatValue(double number) const;

  // False when nothing came of it. Full-width digits and signs count as plain ones.
  bool HandleChar(QChar c);
  bool paste(QStringView characters);
  bool DeleteBeforeCaret();  // Backspace
  bool DeleteAtCaret();      // Delete

 private:
  void SetTextAndParse(const QString& changed, int newCaret);
  // The same for a text whose digits before the point have changed: the caret keeps its distance from the end.
  void regroup(const QString& changed, int behindCaret);
  void NormalizeText();
  bool InsertDigit(QChar digit);
  void InsertDecimalPoint();
  void ChangeSign(QChar sign);
  bool isBeforePoint(int position) const;
  QString GroupThousands(const QString& number) const;
};
