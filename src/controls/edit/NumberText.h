// The editing rules of CFloatEdit, without the widget. Whatever is typed, deleted or pasted, the text is a complete
// number, such as "-1,234.50", and the caret stays between the same digits.
//
// A digit typed before the point is inserted, one behind the point replaces the digit there. A typed point moves the
// caret behind the point of the text, and deletes the digits in between. A number without decimals has no point in its
// text: after a typed point, digits are ignored, so that "1000.00" is 1,000.
#pragma once

#include <QString>

struct NumberText {
  int decimals = 2;
  bool grouped = true;  // "," between thousands

  QString text;
  int caret = 0;     // when something is selected, where that begins
  int selected = 0;  // characters behind the caret
  double value = 0;  // the number that the text shows
  bool isBehindUnseenPoint = false;  // a point was typed in a number without decimals: ignores digits until another key

  void SetValue(double number);  // the caret goes to the start
  QString FormatValue(double number) const;

  // False when the character or text was refused. Full-width digits and signs count as plain ones.
  bool HandleChar(QChar c);
  bool paste(QStringView characters);
  bool DeleteBeforeCaret();  // Backspace
  bool DeleteAtCaret();      // Delete

 private:
  void SetTextAndParse(const QString& changed, int newCaret);
  // Sets a text whose digits before the point have changed, and puts its commas right. `behindCaret` is the number of
  // characters behind the caret, which stays the same.
  void regroup(const QString& changed, int behindCaret);
  void NormalizeText();
  bool InsertDigit(QChar digit);
  void InsertDecimalPoint();
  void ChangeSign(QChar sign);
  bool isBeforePoint(int position) const;
  QString GroupThousands(const QString& number) const;
};
