#include "controls/edit/NumberText.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

#include "core/Format.h"
#include "core/Numbers.h"

namespace {

constexpr QChar kComma = u',', kPoint = u'.', kMinus = u'-';
// Characters of a pasted text that are read at most: no number needs more, and the clipboard may have a whole book.
constexpr int kLongestPaste = 256;
// Digits that a double can hold. With one more, other digits of the number would change.
constexpr int kMostDigits = 15;

// The character that stands on the keys for a full-width one, for the minus sign, and for the Chinese full stop.
QChar plain(QChar c) {
  constexpr char16_t kFirstWide = 0xFF01, kLastWide = 0xFF5E;
  if (c.isDigit()) return QChar(u'0' + c.digitValue());
  if (c.isSpace()) return u' ';
  if (c >= kFirstWide && c <= kLastWide) return QChar(c.unicode() - kFirstWide + u'!');
  return c == QChar(0x2212) ? kMinus : c == QChar(0x3002) || c == QChar(0xFF61) ? kPoint : c;
}

// True for a number, perhaps with words before it and a unit or code behind it, also at the end of a sentence:
// "HKD 12.30", "800 BRYN", "12.30港元。". False where the digits alone are another number: "1e5", "12.3.4", "418,6",
// "10K", "10 LOTS", "10 million", "1.5百萬".
bool isOneNumber(const QString& text) {
  static const QRegularExpression kNumber(
      QStringLiteral(R"(^[^\d.,+-]*[+-]?(?=[\d.])(\d*|\d{1,3}(,\d{3})+)(\.\d*)?\s*)"
                     R"((%|股|[港美]?元|shares?|(?!LOTS?\b|MIL\b)[A-Z]{3,5})?\.?\s*$)"));
  return kNumber.match(text).hasMatch();
}

QString RemoveSeparators(QString text) { return text.remove(kComma); }

// The digits before the point, and those behind it.
std::pair<QString, QString> SplitNumber(const QString& number) {
  const int point = number.indexOf(kPoint);
  return point < 0 ? std::pair(number, QString()) : std::pair(number.left(point), number.mid(point + 1));
}

double valueOf(const QString& text) { return leadingDouble(QStringView(RemoveSeparators(text))); }

}  // namespace

void NumberText::SetValue(double number) { SetTextAndParse(FormatValue(std::isfinite(number) ? number : 0), 0); }

QString NumberText::FormatValue(double number) const {
  const QString digits = GroupThousands(fixedText(std::abs(number), decimals));
  return number < 0 ? kMinus + digits : digits;
}

QString NumberText::GroupThousands(const QString& number) const {
  auto [whole, fraction] = SplitNumber(RemoveSeparators(number));
  const int first = whole.startsWith(kMinus) ? 1 : 0;
  if (whole.size() == first) whole += u'0';
  for (int at = whole.size() - 3; grouped && at > first; at -= 3) whole.insert(at, kComma);
  return decimals == 0 ? whole : whole + kPoint + fraction;
}

void NumberText::SetTextAndParse(const QString& changed, int newCaret) {
  text = changed;
  caret = std::clamp(newCaret, 0, int(text.size()));
  selected = 0;
  isBehindUnseenPoint = false;
  value = valueOf(text);
}

void NumberText::regroup(const QString& changed, int behindCaret) {
  const QString number = GroupThousands(changed);
  SetTextAndParse(number, number.size() - behindCaret);
}

bool NumberText::isBeforePoint(int position) const {
  const int point = text.indexOf(kPoint);
  return point < 0 || point >= position;
}

// Deletes the selected characters, and writes the rest as a number again.
void NumberText::NormalizeText() {
  const int start = caret;
  const bool hadSelection = selected > 0;
  const bool isNegative = !hadSelection && text.startsWith(kMinus);
  int before = RemoveSeparators(text.left(start)).size();
  SetValue(valueOf(QString(text).remove(start, selected)));
  if (!hadSelection) {
    if (isNegative && value == 0) text.prepend(kMinus);  // keeps the minus of "-0": the other digits are typed next
    caret = std::min(start, int(text.size()));
    return;
  }
  // The commas may have moved. The caret goes behind the same digits as before.
  for (; before > 0 && caret < text.size(); ++caret) before -= text[caret] != kComma;
}

bool NumberText::HandleChar(QChar c) {
  c = plain(c);
  const bool digit = c >= u'0' && c <= u'9', sign = c == kMinus || c == u'+';
  if (!digit && !sign && c != kPoint) return false;
  if (digit && isBehindUnseenPoint && selected == 0) return false;
  const bool hadSelection = selected > 0;
  NormalizeText();
  if (digit) return InsertDigit(c) || hadSelection;
  if (sign)
    ChangeSign(c);
  else
    InsertDecimalPoint();
  return true;
}

bool NumberText::InsertDigit(QChar digit) {
  if (isBeforePoint(caret)) {
    if (std::abs(value) >= std::pow(10, kMostDigits - decimals - 1)) return false;
    QString changed = text;
    const int first = text.startsWith(kMinus) ? 1 : 0;
    int at = std::max(caret, first);
    if (changed[first] == u'0') {
      changed.remove(first, 1);
      at = first;
    }
    const int behind = changed.size() - at;
    regroup(changed.insert(at, digit), behind);
  } else if (caret < text.size()) {
    SetTextAndParse(QString(text).replace(caret, 1, digit), caret + 1);
  }
  if (caret < text.size() && text[caret] == kComma) ++caret;
  return true;
}

void NumberText::InsertDecimalPoint() {
  QString changed = text;
  if (isBeforePoint(caret)) changed.remove(caret, SplitNumber(text).first.size() - caret);
  const QString number = GroupThousands(changed);
  SetTextAndParse(number, SplitNumber(number).first.size() + 1);
  isBehindUnseenPoint = decimals == 0;
}

void NumberText::ChangeSign(QChar sign) {
  if (text.startsWith(kMinus))
    SetTextAndParse(text.mid(1), caret - 1);
  else if (sign == kMinus)
    SetTextAndParse(kMinus + text, caret + 1);
}

bool NumberText::DeleteBeforeCaret() {
  if (selected) {
    NormalizeText();
    return true;
  }
  const int at = caret > 0 && text[caret - 1] == kPoint ? caret - 1 : caret;  // steps over the point
  if (at == 0) return false;
  if (isBeforePoint(at)) {
    const int count = at > 1 && text[at - 1] == kComma ? 2 : 1;
    regroup(QString(text).remove(at - count, count), text.size() - at);
  } else {
    SetTextAndParse(QString(text).remove(at - 1, 1) + u'0', at - 1);
  }
  return true;
}

bool NumberText::DeleteAtCaret() {
  if (selected) {
    NormalizeText();
    return true;
  }
  const int at = caret < text.size() && text[caret] == kPoint ? caret + 1 : caret;
  if (at >= text.size()) return false;
  if (isBeforePoint(at)) {
    const int count = text[at] == kComma ? 2 : 1;
    regroup(QString(text).remove(at, count), text.size() - at - count);
  } else {
    SetTextAndParse(QString(text).remove(at, 1) + u'0', at);
  }
  return true;
}

// Types the characters of the text one by one, with two exceptions, which would lead to another number: for a number
// without decimals, it stops at the point ("2,000.00" is 2,000 and not 200,000); and the minus of "-0.5" comes last,
// when there is a number that it can change.
//
// A text that is no number leaves nothing in place of the selection: the old number would pass for the pasted one.
bool NumberText::paste(QStringView characters) {
  QString given;
  for (const QChar c : characters.first(std::min<qsizetype>(characters.size(), kLongestPaste))) given += plain(c);
  if (given.trimmed().isEmpty()) return false;
  const bool hadSelection = selected > 0;
  NormalizeText();
  if (!isOneNumber(given)) return hadSelection;
  const NumberText before = *this;
  bool minusWaits = false, hasDigits = false;
  for (const QChar c : given) {
    if (c == kPoint && decimals == 0 && hasDigits) break;
    hasDigits = hasDigits || c.isDigit();
    if (c == kMinus && value == 0) {
      minusWaits = true;
    } else if (!HandleChar(c) && c.isDigit()) {
      *this = before;
      return hadSelection;
    }
  }
  if (minusWaits) ChangeSign(kMinus);
  return true;
}
