#include "controls/edit/NumberText.h"

#include <algorithm>

#include "core/Format.h"
#include "core/Numbers.h"

namespace {

constexpr QChar kComma = u',';
constexpr QChar kPoint = u'.';

QChar plain(QChar c) {
  if (c.isDigit()) return QChar(u'0' + c.digitValue());
  switch (c.unicode()) {
    case 0x3002:
    case 0xFF0E:
    case 0xFF61:
      return kPoint;
    case 0x2212:
    case 0xFF0D:
      return u'-';
    case 0xFF0B:
      return u'+';
    default:
      return c;
  }
}

}  // namespace

void NumberText::setValue(double number) {
  const QString digits = fixedText(std::abs(number), decimals);
  show((number < 0 ? QStringLiteral("-") : QString()) + regrouped(digits), 0);
}

bool NumberText::show(const QString& changed, int newCaret) {
  text = changed;
  caret = std::clamp(newCaret, 0, int(text.size()));
  selected = 0;
  value = leadingDouble(QStringView(QString(text).remove(kComma)));
  return true;
}

QString NumberText::regrouped(const QString& number) const {
  QString plainNumber = QString(number).remove(kComma);
  if (plainNumber.startsWith(kPoint)) plainNumber.prepend(u'0');
  if (!grouped) return plainNumber;
  const int point = plainNumber.indexOf(kPoint);
  QString whole = point < 0 ? plainNumber : plainNumber.left(point);
  const int first = whole.startsWith(u'-') ? 1 : 0;
  for (int at = whole.size() - 3; at > first; at -= 3) whole.insert(at, kComma);
  if (decimals == 0) return whole;
  return whole + kPoint + (point < 0 ? QString() : plainNumber.mid(point + 1));
}

bool NumberText::isBeforePoint(int position) const {
  const int point = text.indexOf(kPoint);
  return point < 0 || point >= position;
}

// What was selected goes, and the rest is written as a number again.
bool NumberText::normalize() {
  const int start = caret;
  show(QString(text).remove(start, selected), start);
  setValue(value);
  caret = std::min(start, int(text.size()));
  return true;
}

bool NumberText::type(QChar c) {
  c = plain(c);
  const bool digit = c >= u'0' && c <= u'9', sign = c == u'-' || c == u'+';
  if (!digit && !sign && c != kPoint) return false;
  normalize();
  if (digit)
    insertDigit(c);
  else if (sign)
    changeSign(c);
  else
    insertPoint();
  return true;
}

void NumberText::insertDigit(QChar digit) {
  if (isBeforePoint(caret)) {
    QString changed = text;
    int at = caret;
    if (changed.startsWith(u'0')) {
      changed.remove(0, 1);
      at = std::max(0, at - 1);
    }
    const int behind = changed.size() - at;
    const QString number = regrouped(changed.insert(at, digit));
    show(number, number.size() - behind);
  } else if (caret < text.size()) {
    show(QString(text).replace(caret, 1, digit), caret + 1);
  }
  if (caret < text.size() && text[caret] == kComma) ++caret;
}

void NumberText::insertPoint() {
  QString changed = text;
  if (isBeforePoint(caret)) {
    const int point = text.indexOf(kPoint);
    changed.remove(caret, (point < 0 ? text.size() : point) - caret);
  }
  const QString number = regrouped(changed);
  const int point = number.indexOf(kPoint);
  show(number, point < 0 ? number.size() : point + 1);
}

void NumberText::changeSign(QChar sign) {
  if (text.startsWith(u'-'))
    show(text.mid(1), caret - 1);
  else if (sign == u'-')
    show(u'-' + text, caret + 1);
}

bool NumberText::deleteBefore() {
  if (selected) return normalize();
  int at = caret;
  if (at > 0 && text[at - 1] == kPoint) --at;  // steps over the point
  if (at == 0) return false;
  if (!isBeforePoint(at)) return show(QString(text).remove(at - 1, 1) + u'0', at - 1);
  const int behind = text.size() - at;
  const int count = text[at - 1] == kComma ? 2 : 1;
  const QString number = regrouped(QString(text).remove(at - count, count));
  return show(number, number.size() - behind);
}

bool NumberText::deleteAfter() {
  if (selected) return normalize();
  int at = caret;
  if (at < text.size() && text[at] == kPoint) ++at;
  if (at >= text.size()) return false;
  if (!isBeforePoint(at)) return show(QString(text).remove(at, 1) + u'0', at);
  const int count = text[at] == kComma ? 2 : 1;
  const int behind = text.size() - at - count;
  const QString number = regrouped(QString(text).remove(at, count));
  return show(number, number.size() - behind);
}

bool NumberText::paste(QStringView characters) {
  normalize();
  for (const QChar c : characters) type(c);
  return true;
}
